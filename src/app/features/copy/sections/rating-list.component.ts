/*
 * Prepares a rating for its template: picks the card layout by widget type, hands out the items
 * and raises the number of filled cards step by step. Two effects run beside that. One is a chain
 * of timers that fills a row, the other scrolls back to a trader opened from the rating and holds
 * the global scroll listeners off meanwhile.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  effect,
  inject,
  input,
  signal,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { AppRoutes } from '@core/app-routes';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import { type RatingSection, RatingWidgetType } from '@sdk/arrangement/copy-trade-sections';
import { GlobalScrollService, ScrollDirection } from '@ui/scroll/global-scroll.service';
import { SparklineDirective } from '../charts/sparkline.directive';
import { CopyStoreService } from '../copy-store.service';
import { LevelComponent } from '../trader/level.component';
import { UserpicComponent } from '../trader/userpic.component';
import { FigureComponent } from './figure.component';

/**
 * Doubles as the list of supported types: items() treats a type without an entry here as unknown,
 * so a new widget type needs a line in this map.
 */
const layouts = new Map<RatingWidgetType | null, string>([
  [RatingWidgetType.BigHorizontal, 'min-h-43 w-65 max-w-full flex-col'],
  [RatingWidgetType.MediumHorizontal, 'min-h-53 w-34 flex-col'],
  [RatingWidgetType.MediumVertical, 'min-h-18 flex-wrap items-center gap-x-3 px-3 py-2'],
]);

/**
 * Milliseconds to wait before the jump to the opened trader.
 */
const UNTIL_DRAWN = 100;
/**
 * How many cards are filled from the start.
 */
const IN_SIGHT = 3;
/**
 * Milliseconds between two cards.
 */
const NEXT_CARD = 50;

/** Rated traders, as a row of cards or a column. */
@Component({
  selector: 'kx-copy-widget-rating',
  imports: [FigureComponent, LevelComponent, RouterLink, SparklineDirective, UserpicComponent],
  templateUrl: './rating-list.component.html',
  host: {
    class: 'flex gap-2 px-4 py-1',
    '[class]': `isRow() ? 'overflow-x-auto [scrollbar-width:none]' : 'flex-col'`,
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RatingListComponent {
  readonly data = input.required<RatingSection>();
  /** The path of the page. Without one the cards lead nowhere. */
  readonly from = input<string>();

  protected readonly storeService = inject(CopyStoreService);
  protected readonly types = RatingWidgetType;
  protected readonly traderPath = `/${AppRoutes.COPY_TRADER}`;
  protected readonly layout = computed(() => layouts.get(this.data().widgetType));
  /**
   * An unknown type gives an empty list and a warning instead of cards without a layout. As a
   * computed it warns again only after data has changed.
   */
  protected readonly items = computed(() => {
    if (this.layout()) return this.data().items;
    console.warn(`Unknown rating widget type ${this.data().widgetType}!`);
    return [];
  });
  /**
   * Unknown types count as rows too, which shows no cards since their items are empty.
   */
  protected readonly isRow = computed(() => this.data().widgetType !== RatingWidgetType.MediumVertical);
  /** The cards of a row beyond the screen's edge are filled one by one: all at once would keep a phone busy. */
  protected readonly filled = signal(IN_SIGHT);

  constructor() {
    // Each update of filled runs the effect again and so sets the next timer. With five items it
    // goes from 3 to 4 after 50 ms, to 5 after another 50, and then stops. The count never goes
    // back, so new data continues from where it stands.
    effect((onCleanup) => {
      if (!this.isRow() || this.filled() >= (this.items()?.length ?? 0)) return;
      const timer = setTimeout(() => this.filled.update((count) => count + 1), NEXT_CARD);
      // Clears the pending timer before the effect runs again and when the component is destroyed,
      // so there is at most one at a time.
      onCleanup(() => clearTimeout(timer));
    });

    const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.ownerDocument;
    const scrolling = inject(GlobalScrollService);
    // back at the trader that was opened from the rating; the jump is no scrolling of the client's
    afterRenderEffect(() => {
      const opened = this.storeService.copyTraderInfo()?.traderInfo;
      if (opened?.source !== ArrangementType.Rating) return;
      scrolling.disableListeners();
      // This timer has no cleanup on purpose of the pairing: the listeners were disabled above and
      // are enabled again even if the component goes away within the delay.
      setTimeout(() => {
        // Finds the card by the trader's id as its element id. If there is none, only the
        // scrolling is left out; the listeners still come back.
        page.getElementById(String(opened.traderId))?.scrollIntoView({ block: 'center', inline: 'center' });
        scrolling.enableListeners();
        scrolling.setScrollDirection(ScrollDirection.NONE);
      }, UNTIL_DRAWN);
    });
  }
}
