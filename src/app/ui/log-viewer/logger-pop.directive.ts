import { Directive, inject } from '@angular/core';
import { LogsModalService, TAPS_FOR_THE_LOG } from './logs-modal.service';

/** Every thirteenth tap on the element opens the log. */
@Directive({ selector: '[kxLoggerPop]', host: { '(click)': 'count()' } })
export class LoggerPopDirective {
  private readonly logs = inject(LogsModalService);
  private taps = 0;

  protected count(): void {
    if (++this.taps % TAPS_FOR_THE_LOG === 0) this.logs.showLogs().subscribe();
  }
}
