import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  ViewEncapsulation,
  afterNextRender,
  inject,
  output,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import Swiper from 'swiper';
import { A11y, Keyboard, Pagination } from 'swiper/modules';

/** A row of slides with bullets below. Each child is a slide and carries the class `swiper-slide`. */
@Component({
  selector: 'kx-slider',
  template: `
    <div #frame class="slider-frame">
      <div class="swiper-wrapper"><ng-content /></div>
    </div>
    <div #bullets class="slider-bullets"></div>
  `,
  styleUrl: './slider.component.css',
  // the slides are the caller's elements, and the bullets the library's
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SliderComponent {
  /** The position of the slide that has become the active one. */
  readonly slideChange = output<number>();

  private readonly frame = viewChild.required<ElementRef<HTMLElement>>('frame');
  private readonly bullets = viewChild.required<ElementRef<HTMLElement>>('bullets');

  constructor() {
    const translations = inject(TranslateService);
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const swiper = new Swiper(this.frame().nativeElement, {
        modules: [A11y, Keyboard, Pagination],
        keyboard: { enabled: true, pageUpDown: false },
        pagination: { el: this.bullets().nativeElement, clickable: true },
        // the library fills in the number
        a11y: { paginationBulletMessage: translations.instant('utils.slider.goTo', { number: '{{index}}' }) },
        on: { slideChange: ({ activeIndex }) => this.slideChange.emit(activeIndex) },
      });
      destroyRef.onDestroy(() => swiper.destroy(true, false));
    });
  }
}
