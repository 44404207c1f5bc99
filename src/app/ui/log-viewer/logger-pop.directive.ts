import { Directive, inject } from '@angular/core';
import { LogsModalService } from './logs-modal.service';

const TAPS = 13;

/** Every thirteenth tap on the element opens the log: the only way to read it on a phone. */
@Directive({ selector: '[kxLoggerPop]', host: { '(click)': 'count()' } })
export class LoggerPopDirective {
  private readonly logs = inject(LogsModalService);
  private taps = 0;

  protected count(): void {
    if (++this.taps % TAPS === 0) this.logs.showLogs().subscribe();
  }
}
