import { Pipe, type PipeTransform, inject } from '@angular/core';
import { LocaleService } from '@core/locale/locale.service';
import { type TimeSpan, type TimeSpanRecord, timeSpans } from '@core/text/time-span';
import { type Observable, interval, map, startWith, timer } from 'rxjs';

type Milliseconds = number | (() => number);

export interface CountdownOptions {
  /** Seconds added to the target. */
  timeAdjustment?: number;
  /** The smallest unit that is counted. */
  granurality?: TimeSpan;
  /** When given, the first span comes at once, the second after this time. */
  delay?: Milliseconds;
  interval?: Milliseconds;
}

const read = (value: Milliseconds | undefined) => (typeof value === 'function' ? value() : value);

/** Counts down to a moment of the server's time. */
@Pipe({ name: 'kxTimeAgo' })
export class TimeAgoPipe implements PipeTransform {
  private readonly locale = inject(LocaleService);

  transform(
    value: Date | number | string,
    options: CountdownOptions = {},
  ): Observable<TimeSpanRecord | undefined> {
    const target = new Date(value).getTime() + (options.timeAdjustment ?? 0) * 1000;
    const period = Math.trunc(Number(read(options.interval))) || 1000;
    const ticks = options.delay
      ? timer(read(options.delay) ?? 0, period).pipe(startWith(null))
      : interval(period);
    return ticks.pipe(map(() => timeSpans(target - Date.now() - this.serverOffset(), options.granurality)));
  }

  private serverOffset(): number {
    return (Number(this.locale.getServerTimeZone()) || 0) * 3600000;
  }
}
