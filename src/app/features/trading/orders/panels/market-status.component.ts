import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { TimeSpan, type TimeSpanRecord } from '@core/text/time-span';
import type { Instrument } from '@sdk/instruments/instrument';
import { type CountdownOptions, TimeAgoPipe } from '@ui/dates/time-ago.pipe';

/** Whether an instrument is traded now, and for how long that stays so. */
@Component({
  selector: 'kx-market-status',
  imports: [AsyncPipe, TimeAgoPipe, TranslatePipe],
  template: `
    @let isOpen = instrument().isTradingHours;
    <span class="font-medium" [class]="isOpen ? 'text-success' : 'text-danger'">
      • {{ (isOpen ? 'ntf.order.markettime.open' : 'ntf.order.markettime.closed') | translate }}
    </span>
    @if (instrument().nextIsTradingHoursStateChange ?? 0 | kxTimeAgo: countdown | async; as left) {
      @let text = textOf(left);
      <span class="text-medium">{{ 'ntf.order.markettime.' + text.key | translate: text.values }}</span>
    }
  `,
  host: { class: 'flex flex-wrap gap-x-2 text-xs' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MarketStatusComponent {
  readonly instrument = input.required<Instrument>();

  /** In step with the clock's minutes; one that has begun counts whole. */
  protected readonly countdown: CountdownOptions = {
    interval: 60_000,
    granurality: TimeSpan.MINUTE,
    delay: () => 1000 * (60 - new Date().getSeconds()),
    timeAdjustment: 60,
  };

  /** The largest unit that a text names takes in all larger ones. */
  protected textOf({ y, mn, w, dd, hh, mm }: TimeSpanRecord) {
    const days = 365 * y + 30 * mn + 7 * w + dd;
    if (this.instrument().isTradingHours) return { key: 'closeTime', values: { hh: 24 * days + hh, mm } };
    return { key: days ? 'openTime.full' : 'openTime.short', values: { dd: days, hh, mm } };
  }
}
