/*
 * Caps the text's box at line height times visible lines, and measures it once after the first
 * render to decide whether the button exists. The folded signal then switches between that cap and
 * a taller box that scrolls.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  afterNextRender,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A text folded to a few lines, with a button to read on when there is more. */
@Component({
  selector: 'kx-text-wrap',
  imports: [TranslatePipe],
  template: `
    <div
      #text
      class="transition-[max-height] duration-250 ease-in-out"
      [class]="folded() ? 'overflow-hidden' : 'overflow-auto'"
      [style.line-height.rem]="lineHeight()"
      [style.max-height]="
        folded() ? lineHeight() * visibleLines() + 'rem' : 'var(--text-wrap-max-height, 60vh)'
      "
    >
      {{ value() }}
    </div>
    @if (isLong()) {
      <button type="button" class="min-h-touch font-medium text-primary" (click)="folded.set(!folded())">
        {{ (folded() ? 'utils.show-more' : 'utils.show-less') | translate }}
      </button>
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextWrapComponent {
  readonly value = input<string>();
  readonly visibleLines = input(2);
  /** In rem. */
  readonly lineHeight = input(1);

  /**
   * Has to start folded, because the measurement compares the whole text with the capped box.
   */
  protected readonly folded = signal(true);
  protected readonly isLong = signal(false);
  private readonly text = viewChild.required<ElementRef<HTMLElement>>('text');

  constructor() {
    afterNextRender(() => {
      // With the defaults the cap is 2 × 1 = 2rem: three lines need 3rem, overflow it and count as
      // long, while two lines fit.
      const { scrollHeight, clientHeight } = this.text().nativeElement;
      this.isLong.set(scrollHeight > clientHeight);
    });
  }
}
