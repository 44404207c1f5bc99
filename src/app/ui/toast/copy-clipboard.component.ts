/*
 * Shows a text with an icon and makes the whole element a button for tap, Enter and Space. Each of
 * them leads to copy(), which writes the text to the clipboard and, if that worked, replaces the
 * toast on screen with a new one. Space also has its default prevented, as it would scroll the
 * page.
 */
import { Clipboard } from '@angular/cdk/clipboard';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { ToastController } from '@ionic/angular/toast-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { IonIcon } from '../elements/ion-icon';

/** A text that a tap copies. */
@Component({
  selector: 'kx-copy-clipboard',
  imports: [IonIcon, TranslatePipe],
  template: `
    <p class="m-0" [class]="textClass()">{{ text() }}</p>
    <ion-icon
      color="primary"
      [attr.aria-label]="'utils.copy' | translate"
      [class]="iconClass()"
      [src]="icon() ?? icons.copy_clipboard_small"
    />
  `,
  host: {
    role: 'button',
    tabindex: '0',
    // a finger needs more than the eye
    class: 'flex items-center cursor-pointer relative after:absolute after:-inset-y-2.5 after:inset-x-0',
    '(click)': 'copy()',
    '(keydown.enter)': 'copy()',
    '(keydown.space)': 'copy(); $event.preventDefault()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CopyClipboardComponent {
  readonly text = input.required<string>();
  readonly textClass = input('text-base font-normal mr-1');
  /**
   * Left out, the template takes the small copy icon from the shared set.
   */
  readonly icon = input<string>();
  readonly iconClass = input('h-4 w-4');

  protected readonly icons = inject(COMMON_ICONS);
  private readonly clipboard = inject(Clipboard);
  private readonly toasts = inject(ToastController);
  private readonly translations = inject(TranslateService);

  copy(): void {
    // The clipboard answers false when the copy failed, and then no toast claims a success. Nobody
    // waits for the toast, hence the void.
    if (this.clipboard.copy(this.text())) void this.presentToast();
  }

  async presentToast(): Promise<void> {
    // of several texts copied in a row only the last is told; without a toast on screen this fails
    await this.toasts.dismiss().catch(() => {});
    // Created only after the earlier toast has been dismissed, so that the dismissal cannot hit
    // this one.
    const toast = await this.toasts.create({
      message: this.translations.instant('utils.copied'),
      duration: 5000,
      position: 'bottom',
      icon: this.icons.copy_action,
      color: 'white',
      cssClass: 'custom-toast-copy',
    });
    // Creating a toast does not show it yet; this does.
    await toast.present();
  }
}
