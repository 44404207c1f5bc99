/*
 * Draws a banner from BannerData: a gradient, an optional watermark, the text, a label that looks
 * like a button, a picture and an optional disclaimer. It declares no output, because the native
 * click on the inner button bubbles up to the host element. What the tap does is left to the
 * parent.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import type { BannerData, BannerTheme } from './banners';

/**
 * A full Record, so a new theme does not compile without its gradient. The class names stand here
 * in full because Tailwind finds them by scanning the source text; names put together at run time
 * would get no styles.
 */
const backgrounds: Record<BannerTheme | 'default', string> = {
  default: 'from-primary-shade to-banner-sky',
  thai: 'from-banner-plum to-banner-amber',
  grape: 'from-banner-plum to-banner-grape',
  deep: 'from-dark to-primary-shade',
  'tutorial-thai': 'from-dark to-success',
  'seminar-thai': 'from-dark to-banner-grape',
  line: 'from-success-shade to-success',
};

/** The whole of it is one button. Listen to `click` on the element itself. */
@Component({
  selector: 'kx-home-banner-section',
  template: `
    @let banner = data();
    <button
      type="button"
      class="relative isolate block w-full overflow-hidden rounded-sheet bg-linear-120 from-30% p-4 text-white active:brightness-90"
      [class]="background()"
    >
      @if (banner.themeWatermark; as watermark) {
        <img alt="" class="absolute top-0 right-0 -z-10 h-full mask-l-from-30%" [src]="icons[watermark]" />
      }
      <span class="flex items-center gap-2">
        <span class="flex min-w-0 flex-1 flex-col items-start gap-3">
          <span class="max-w-full leading-snug font-semibold wrap-break-word sm:text-lg">{{
            banner.description
          }}</span>
          @if (buttonText()) {
            <span class="rounded-full bg-surface px-4 py-1.5 text-sm font-semibold text-dark">{{
              buttonText()
            }}</span>
          }
        </span>
        <img alt="" class="aspect-4/3 w-2/5 max-w-36 shrink-0" [src]="icons[banner.icon]" />
      </span>
      @if (banner.disclaimer) {
        <span class="mt-3 block text-xs">{{ banner.disclaimer }}</span>
      }
    </button>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeBannerSectionComponent {
  readonly data = input.required<BannerData>();
  /**
   * When empty, the label is left out. It is a span, since HTML allows no button within a button,
   * and the tap counts for the whole banner anyway.
   */
  readonly buttonText = input('');
  protected readonly icons = inject(COMMON_ICONS);
  /**
   * A banner without a theme, such as RichTradeNow, gets the `default` gradient.
   */
  protected readonly background = computed(() => backgrounds[this.data().theme ?? 'default']);
}
