/*
 * Renders text pieces one after another as inline spans and makes those with a url or a tooltip
 * respond to a tap or the Enter key. Each text passes through markupOf on its way to innerHTML,
 * and a tap hands the same item to onActionableClick.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { escapeMarkup } from '@core/text/markup';
import type { LkRichText } from '@sdk/users/registration';
import { BrowserService } from '@shell/browser.service';
import { LinksBesideDirective } from '@shell/links-beside.directive';
import { ModalService } from '@ui/modal/modal.service';

/** The server's texts. Markup passes the sanitiser, and no link takes the form away. */
@Component({
  selector: 'kx-rich-text',
  template: `
    @for (item of items(); track $index) {
      @let markup = markupOf(item);
      @if (item.url || item.tooltip) {
        <!-- a button would not wrap with the sentence -->
        <span
          class="cursor-pointer text-primary"
          role="button"
          tabindex="0"
          [class.font-bold]="item.isBold"
          [innerHTML]="markup"
          (click)="onActionableClick(item)"
          (keydown.enter)="onActionableClick(item)"
        ></span>
      } @else {
        <span [class.font-bold]="item.isBold" [innerHTML]="markup"></span>
      }
    }
  `,
  host: { class: 'block text-sm' },
  hostDirectives: [LinksBesideDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RichTextComponent {
  /**
   * Null is allowed and renders nothing.
   */
  readonly items = input.required<readonly LkRichText[] | null>();
  /** Shows markup as the text that it is. */
  readonly isPlain = input(false);
  private readonly browser = inject(BrowserService);
  private readonly modals = inject(ModalService);

  protected markupOf({ text }: LkRichText): string {
    // Both results end up in innerHTML, so plain text has to be escaped first: with isPlain set,
    // `<b>Hi</b>` shows its tags, otherwise a bold Hi. A missing text becomes an empty string.
    return this.isPlain() ? escapeMarkup(text ?? '') : (text ?? '');
  }

  protected onActionableClick({ url, tooltip }: LkRichText): void {
    // The two are not exclusive: an item with a url and a tooltip opens the page and then the
    // dialog as well.
    if (url) this.browser.openBeside(url);
    if (!tooltip) return;
    // The tooltip is already worded, so it goes in as a parameter of a translation key and not as
    // a key.
    const info = {
      descriptionText: 'utils.verbatim',
      descriptionTextParams: { text: tooltip },
      descriptionColor: 'medium',
    };
    this.modals.showInfoModal({ props: { info } }).subscribe();
  }
}
