import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  inject,
  input,
} from '@angular/core';
import { RouterLink } from '@angular/router';
import { AppRoutes } from '@core/app-routes';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import { type RatingItem, type RatingSection, RatingWidgetType } from '@sdk/arrangement/copy-trade-sections';
import { GlobalScrollService, ScrollDirection } from '@ui/scroll/global-scroll.service';
import { SparklineComponent } from '../charts/sparkline.component';
import { CopyStoreService } from '../copy-store.service';
import { LevelComponent } from '../trader/level.component';
import { UserpicComponent } from '../trader/userpic.component';
import { FigureComponent } from './figure.component';

const layouts = new Map<RatingWidgetType | null, string>([
  [RatingWidgetType.BigHorizontal, 'h-43 w-65 flex-col [content-visibility:auto]'],
  [RatingWidgetType.MediumHorizontal, 'h-53 w-34 flex-col [content-visibility:auto]'],
  [RatingWidgetType.MediumVertical, 'min-h-18 items-center gap-3 px-3'],
]);

const UNTIL_DRAWN = 100;

/** Rated traders, as a row of cards or a column. */
@Component({
  selector: 'kx-copy-widget-rating',
  imports: [FigureComponent, LevelComponent, RouterLink, SparklineComponent, UserpicComponent],
  templateUrl: './rating-list.component.html',
  host: {
    class: 'flex gap-2 px-4 py-1',
    '[class]': `data().widgetType === types.MediumVertical ? 'flex-col' : 'overflow-x-auto [scrollbar-width:none]'`,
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
  protected readonly items = computed(() => {
    if (this.layout()) return this.data().items;
    console.warn(`Unknown rating widget type ${this.data().widgetType}!`);
    return [];
  });

  constructor() {
    const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.ownerDocument;
    const scrolling = inject(GlobalScrollService);
    // back at the trader that was opened from the rating; the jump is no scrolling of the client's
    afterRenderEffect(() => {
      const opened = this.storeService.copyTraderInfo()?.traderInfo;
      if (opened?.source !== ArrangementType.Rating) return;
      scrolling.disableListeners();
      setTimeout(() => {
        page.getElementById(String(opened.traderId))?.scrollIntoView({ block: 'center', inline: 'center' });
        scrolling.enableListeners();
        scrolling.setScrollDirection(ScrollDirection.NONE);
      }, UNTIL_DRAWN);
    });
  }

  protected keyOf({ accountId, primaryValue, secondaryValue }: RatingItem): string {
    return [accountId, primaryValue?.value, secondaryValue?.value].join();
  }
}
