import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  ViewEncapsulation,
  afterNextRender,
  afterRenderEffect,
  inject,
  input,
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
  // the library hears the keys of the whole page, also those meant for a dialog
  host: {
    '(document:ionModalWillPresent)': 'swiper?.keyboard?.disable()',
    '(document:ionModalDidDismiss)': 'swiper?.keyboard?.enable()',
  },
  // the slides are the caller's elements, and the bullets the library's
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SliderComponent {
  /** The position of the slide to move to. */
  readonly active = input(0);
  /** The position of the slide that the client has moved to. */
  readonly slideChange = output<number>();

  protected swiper?: Swiper;
  private isFollowing = false;
  private readonly frame = viewChild.required<ElementRef<HTMLElement>>('frame');
  private readonly bullets = viewChild.required<ElementRef<HTMLElement>>('bullets');

  constructor() {
    const translations = inject(TranslateService);
    afterNextRender(() => {
      this.swiper = new Swiper(this.frame().nativeElement, {
        modules: [A11y, Keyboard, Pagination],
        initialSlide: this.active(),
        runCallbacksOnInit: false,
        keyboard: { enabled: true, pageUpDown: false },
        pagination: { el: this.bullets().nativeElement, clickable: true },
        // the library fills in the number
        a11y: { paginationBulletMessage: translations.instant('utils.slider.goTo', { number: '{{index}}' }) },
        on: { slideChange: ({ activeIndex }) => this.isFollowing || this.slideChange.emit(activeIndex) },
      });
    });
    afterRenderEffect(() => {
      const position = this.active();
      this.isFollowing = true;
      this.swiper?.slideTo(position);
      this.isFollowing = false;
    });
    inject(DestroyRef).onDestroy(() => this.swiper?.destroy(true, false));
  }
}
