/*
 * Gives the web SDK a place to draw in, under a header with a back button. The instance comes in
 * ready built, and this component merely launches it into its container.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterNextRender,
  input,
  viewChild,
} from '@angular/core';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';
import { injectClose } from '@ui/modal/own-modal';

/** The dialog into which the web SDK draws itself. */
@Component({
  selector: 'kx-ss-pwa-wrapper',
  imports: [BackButtonComponent, HeaderComponent, LoggerPopDirective],
  template: `
    <kx-header kxLoggerPop><kx-back-button label="utils.back" (click)="close()" /></kx-header>
    <div #container class="min-h-0 flex-1 overflow-y-auto"></div>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SsPwaWrapperComponent {
  /**
   * The opener of the dialog builds this instance and also destroys it, so nothing is cleaned up
   * here.
   */
  readonly ssInstance = input.required<{ launch(element: HTMLElement): void }>();
  private readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  protected readonly close = injectClose();

  constructor() {
    // In the constructor neither the required input nor the container can be read yet. After the
    // first render both are there, and the callback runs just once.
    afterNextRender(() => this.ssInstance().launch(this.container().nativeElement));
  }
}
