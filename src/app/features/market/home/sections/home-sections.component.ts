/*
 * Prepares the server's sections for the template: each becomes a block with a stable key, its
 * banner if it is one, and its widgets. All of this is derived in one computed signal, so new
 * sections replace the blocks as a whole while the keys let matching ones be recognised. Taps are
 * left to HomeActionsService.
 */
import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { type HomeSection, HomeSectionType } from '@sdk/arrangement/home-sections';
import { selectVerificationProgress } from '@store/verification/selectors';
import { ScrollDirective } from '@ui/scroll/scroll.directive';
import { InfoSectionComponent } from '@ui/status/info-section.component';
import { widgetsOf } from '../widgets/widget-table';
import { bannerOf, clearRecentlyViewed, dividendTransitions } from './banners';
import { CommonSectionComponent } from './common-section.component';
import { DividendSectionComponent } from './dividend-section.component';
import { HomeActionsService } from './home-actions.service';
import { HomeBannerSectionComponent } from './home-banner-section.component';

/** What the server has composed, in its order. A kind of section that is not known here leaves no trace. */
@Component({
  selector: 'kx-home-sections',
  imports: [
    CommonSectionComponent,
    DividendSectionComponent,
    HomeBannerSectionComponent,
    InfoSectionComponent,
    NgComponentOutlet,
    NgTemplateOutlet,
    RouterLink,
    ScrollDirective,
    TranslatePipe,
  ],
  templateUrl: './home-sections.component.html',
  styles: `
    .home-block__hide-animate {
      overflow: hidden;
      height: 0;
      opacity: 0;
      transition:
        height 0.15s ease-out,
        opacity 0.15s ease-out;
    }
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col [interpolate-size:allow-keywords]' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeSectionsComponent {
  readonly sections = input.required<readonly HomeSection[]>();

  /**
   * This and the constants below are fields because a template reaches only the members of its
   * component.
   */
  protected readonly homeSectionType = HomeSectionType;
  protected readonly verificationCentre = `/${AppRoutes.VERIFICATION_STEPS}`;
  protected readonly dividendTransitions = dividendTransitions;
  protected readonly clearRecentlyViewed = clearRecentlyViewed;
  protected readonly actions = inject(HomeActionsService);
  protected readonly progress = inject(Store).selectSignal(selectVerificationProgress);
  private readonly texts = inject(TranslateService);

  /**
   * The key is the type and the number of earlier sections of that type. Types A, B, A become "A
   * 0", "B 0", "A 1", and if B is gone next time, both A blocks keep their keys, where a plain
   * index would shift the second. The banner texts are read with `instant`, which does not wait,
   * so the translations have to be loaded by then.
   */
  protected readonly blocks = computed(() =>
    this.sections().map((section, index, all) => ({
      // "the second list" stays in its place, scrolled as it is, when the sections come anew
      key: `${section.type} ${all.slice(0, index).filter(({ type }) => type === section.type).length}`,
      section,
      banner: bannerOf(section, (key) => this.texts.instant(key)),
      widgets: widgetsOf(section),
    })),
  );
}
