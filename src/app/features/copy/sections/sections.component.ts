/*
 * Decides for each section of a page which widget shows it, and draws the sections in the order
 * given. The rows signal does the sorting out once per change of the input, so the template only
 * has to test its results: first the banner block, then the trader card, then the rating. The
 * heading above a widget depends on the section's rating data alone and not on that choice.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import { type CopyTradeSection, CopyTradeSectionType } from '@sdk/arrangement/copy-trade-sections';
import { traderInfoOf } from '@store/copy/trader-card';
import { CopyStoreService } from '../copy-store.service';
import { TraderCardComponent } from '../trader/trader-card.component';
import { actionBlocks, ActionBlockComponent } from './action-block.component';
import { RatingListComponent } from './rating-list.component';

/** The sections of a page, each with the widget of its type. */
@Component({
  selector: 'kx-sections',
  imports: [ActionBlockComponent, RatingListComponent, TraderCardComponent],
  template: `
    @for (row of rows(); track row.section.order || -$index) {
      @let rating = row.section.rating;
      @let header = rating?.primaryHeader;
      @if (rating?.nameLocalized || header?.localizedLabel || header?.period) {
        <div class="flex items-baseline justify-between gap-3 px-4 pt-4 pb-1">
          <h2 class="text-lg">{{ rating?.nameLocalized }}</h2>
          <span class="text-right text-xs text-medium">{{
            header?.localizedLabel || storeService.periodName(header?.period)
          }}</span>
        </div>
      }
      @if (row.block) {
        <kx-copy-action-block class="px-4 pt-4" [block]="row.block" [data]="row.section.rich" />
      } @else if (row.trader) {
        <kx-trader-card [sections]="row.section.providerCard?.sections ?? []" [traderInfo]="row.trader" />
      } @else if (rating && row.isRating) {
        <kx-copy-widget-rating class="shrink-0 first:mt-3" [data]="rating" [from]="from()" />
      }
    }
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SectionsComponent {
  readonly sections = input.required<readonly CopyTradeSection[]>();
  /** The path of the page. */
  readonly from = input<string>();

  protected readonly storeService = inject(CopyStoreService);
  protected readonly rows = computed(() =>
    this.sections().map((section) => {
      // Works out the three candidates side by side. The types differ, so a section matches one of
      // them at most, and a section with no match stays in the list without a widget.
      const { type, providerCard } = section;
      const block = actionBlocks.get(type);
      const isRating = type === CopyTradeSectionType.Rating;
      // False for other types. For a provider card it is whatever traderInfoOf makes of the card,
      // and the template needs that result as the card's traderInfo.
      const trader =
        type === CopyTradeSectionType.ProviderCard && traderInfoOf(providerCard, ArrangementType.MyStrategy);
      // Also reached by a provider card for which traderInfoOf gives nothing, although its type is
      // a known one.
      if (!block && !isRating && !trader) console.warn(`Unknown section type ${type}!`);
      return { section, block, isRating, trader };
    }),
  );
}
