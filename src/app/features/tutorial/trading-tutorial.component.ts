/*
 * Shows the trading tutorial as a slider and logs a screen view for the slide that becomes active.
 * The slides come from the token and get their items once, at creation; `activate` then moves the
 * `active` signal and reports the slide's analytics key.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { HeaderComponent } from '@ui/header/header.component';
import { SliderComponent } from '@ui/slider/slider.component';
import { BoldPipe, ColorPipe, LinkPipe } from '@ui/text/markup.pipes';
import { TRADING_TUTORIAL_SLIDES, itemsOf } from './slides';

@Component({
  selector: 'kx-trading-tutorial',
  imports: [
    BoldPipe,
    ColorPipe,
    HeaderComponent,
    IonButton,
    IonIcon,
    LinkPipe,
    LocationBackComponent,
    RouterLink,
    SliderComponent,
    TranslatePipe,
  ],
  templateUrl: './trading-tutorial.component.html',
  host: { class: 'flex min-w-0 flex-1 flex-col bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TradingTutorialComponent {
  private readonly analytics = inject(ANALYTICS);

  protected readonly checkIcon = inject(COMMON_ICONS).check;
  /**
   * `position` must be the slide's index in the token's list, as the text keys are built from it.
   */
  protected readonly slides = inject(TRADING_TUTORIAL_SLIDES).map((slide, position) => ({
    ...slide,
    items: itemsOf(slide, position),
  }));
  protected readonly active = signal(0);

  constructor() {
    // The first slide is shown without a change of slide, so its view is logged here.
    this.activate(0);
  }

  protected activate(position: number): void {
    this.active.set(position);
    const slide = this.slides[position];
    // A position beyond the last slide still sets `active`, but logs nothing.
    if (slide) void this.analytics.logScreenView(slide.analyticKey);
  }
}
