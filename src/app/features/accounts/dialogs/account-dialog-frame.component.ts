/*
 * Lays out a header with the way back, a scrolling column and a footer around the content of a
 * dialog. The host and the middle part may shrink below their content's height through `min-h-0`,
 * so the column scrolls and the footer stays in view.
 */
import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';

/** A dialog that fills the screen: the way back, one column that scrolls, and a `footer` under it. */
@Component({
  selector: 'kx-account-dialog-frame',
  imports: [BackButtonComponent, HeaderComponent, LoggerPopDirective],
  template: `
    <kx-header kxLoggerPop
      ><kx-back-button class="w-fit" label="utils.back" (click)="back.emit()"
    /></kx-header>
    <div class="flex min-h-0 flex-1 flex-col overflow-auto bg-ground">
      <div class="mx-auto flex w-full max-w-xl flex-1 flex-col gap-4 p-4"><ng-content /></div>
    </div>
    <ng-content select="footer" />
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountDialogFrameComponent {
  /**
   * Closes nothing by itself; the dialog that uses the frame has to act on it.
   */
  readonly back = output();
}
