import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import type { LkRichText } from '@sdk/users/registration';
import { BrowserService } from '@shell/browser.service';
import { ModalService } from '@ui/modal/modal.service';
import { escapeMarkup } from '@core/text/markup';

/** The server's texts. Markup passes the sanitiser, and no link takes the form away. */
@Component({
  selector: 'kx-rich-text',
  template: `
    @for (item of items(); track $index) {
      @let markup = markupOf(item);
      @if (item.url || item.tooltip) {
        <button
          class="text-start text-primary"
          type="button"
          [class.font-bold]="item.isBold"
          (click)="onActionableClick(item)"
        >
          <span [innerHTML]="markup"></span>
        </button>
      } @else {
        <span [class.font-bold]="item.isBold" [innerHTML]="markup"></span>
      }
    }
  `,
  host: { class: 'block text-sm', '(click)': 'followLink($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RichTextComponent {
  readonly items = input.required<readonly LkRichText[] | null>();
  /** Shows markup as the text that it is. */
  readonly isPlain = input(false);
  private readonly browser = inject(BrowserService);
  private readonly modals = inject(ModalService);

  protected markupOf({ text }: LkRichText): string {
    return this.isPlain() ? escapeMarkup(text ?? '') : (text ?? '');
  }

  protected onActionableClick({ url, tooltip }: LkRichText): void {
    if (url) this.browser.openBeside(url);
    if (tooltip)
      this.modals
        .showInfoModal({
          props: { info: { descriptionText: 'utils.verbatim', descriptionTextParams: { text: tooltip } } },
        })
        .subscribe();
  }

  protected followLink(event: Event): void {
    const link = event.target instanceof Element && event.target.closest('a');
    if (!link) return;
    event.preventDefault();
    this.browser.openBeside(link.getAttribute('href'));
  }
}
