/*
 * Serves one section of a trader's card: lets the client pick another period, explains an icon and
 * opens the full card. The period and the link are handled by functions the parent passes in as
 * inputs, while the dialogs and the navigation are started here. The list of periods comes from
 * the store's filter config, and the icons for it from periodIcons.
 */
import { ChangeDetectionStrategy, Component, effect, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { answerOf } from '@core/network/answer-of';
import { COMMON_ICONS } from '@core/tokens';
import { SectionTransition } from '@sdk/arrangement/home-sections';
import {
  type ProviderCardSection,
  SectionFieldKind,
  SectionIconKind,
  SectionOption,
} from '@sdk/arrangement/provider-card';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { ModalService } from '@ui/modal/modal.service';
import { EmptyComponent } from '@ui/status/empty.component';
import { TextWrapComponent } from '@ui/text/text-wrap.component';
import { CurveComponent } from '../charts/curve.component';
import { SharesComponent } from '../charts/shares.component';
import { CopyStoreService } from '../copy-store.service';
import { InfoTableComponent } from './info-table.component';
import { TraderProfileComponent } from './trader-profile.component';

/**
 * The keys must match the period values of the filter config letter for letter. A period missing
 * here is still offered, without an icon.
 */
const periodIcons: Partial<Record<string, 'all' | 'w1' | 'w2' | 'mn1' | 'mn3' | 'mn6' | 'y1'>> = {
  'TraderRatingPeriod::All': 'all',
  'TraderRatingPeriod::Week': 'w1',
  'TraderRatingPeriod::TwoWeeks': 'w2',
  'TraderRatingPeriod::Month': 'mn1',
  'TraderRatingPeriod::ThreeMonths': 'mn3',
  'TraderRatingPeriod::HalfAYear': 'mn6',
  'TraderRatingPeriod::Year': 'y1',
};

/** A section of a trader's overview: its title with one option, and the widget of its kind. */
@Component({
  selector: 'kx-card-section',
  imports: [
    CurveComponent,
    EmptyComponent,
    IconButtonComponent,
    InfoTableComponent,
    ProcessingActionDirective,
    SharesComponent,
    TextWrapComponent,
    TraderProfileComponent,
    TranslatePipe,
  ],
  templateUrl: './card-section.component.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardSectionComponent {
  readonly traderId = input.required<number>();
  readonly section = input.required<ProviderCardSection>();
  /** What the section's link and its period do. No outputs: their dialogs may outlive the card. */
  readonly follow = input.required<(transition: SectionTransition | null) => Promise<void>>();
  readonly changePeriod = input.required<(section: ProviderCardSection, period: string) => void>();

  protected readonly storeService = inject(CopyStoreService);
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly options = SectionOption;
  protected readonly kinds = SectionFieldKind;
  protected readonly iconKinds = SectionIconKind;
  private readonly modals = inject(ModalService);
  private readonly router = inject(Router);

  constructor() {
    // Only warns about a null type or one that isn't a key of the enum object; nothing is thrown
    // and the section stays in place.
    effect(() => {
      const { type } = this.section();
      if (type === null || !(type in SectionFieldKind)) console.warn(`Unknown section type ${type}!`);
    });
  }

  /**
   * Offers the periods in the order of the filter config; without a config the list is empty. The
   * dialog's answer is awaited before anything changes.
   */
  protected readonly choosePeriod = async (): Promise<void> => {
    const items = [...(this.storeService.filterConfig()?.periods ?? [])].map(([value, { name }]) => {
      const icon = periodIcons[value];
      return { value, text: { label: name }, primaryIcon: { src: icon && this.icons[icon] } };
    });
    const period = await answerOf(this.modals.pick(items));
    // Undefined means that no period was picked, and picking the present one again would change
    // nothing, so both end here. The section and the callback are read after the wait, so they are
    // the latest ones and not those from when the dialog opened.
    if (period !== undefined && period !== this.section().period) this.changePeriod()(this.section(), period);
  };

  /**
   * Only the commission scheme has an explanation, whose translation key ends in the transition's
   * value. Any other icon gets a resolved promise, so a caller can wait for the result in either
   * case.
   */
  protected readonly explain = () => {
    const transition = this.section().icon?.transition;
    if (transition !== SectionTransition.CommissionSchemeDescription) return Promise.resolve();
    const descriptionText = `tandix.offer.icon-notifications.${transition}`;
    return this.modals.showInfoModal({
      props: { info: { descriptionText, descriptionColor: 'medium', descriptionClass: 'text-sm py-2' } },
    });
  };

  /**
   * Merging keeps the other query parameters, and null removes origin: '?from=top&origin=top'
   * becomes '?from=top&fullcard=true'. backModel relies on this, since from together with fullcard
   * makes it lead back to the same page with origin set again.
   */
  protected openFullCard(): void {
    void this.router.navigate([`/${AppRoutes.COPY_TRADER}`, this.traderId()], {
      queryParams: { origin: null, fullcard: true },
      queryParamsHandling: 'merge',
    });
  }
}
