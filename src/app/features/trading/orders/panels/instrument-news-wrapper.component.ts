/*
 * Lists the news of the instrument it is given and opens the article that is clicked. The symbol
 * drives it: each change clears the news in the store and requests new ones, and the template
 * reads list and error state back from there. Apart from that, it watches the `link` parameter of
 * the address, takes it out and opens its target. The list in the store is shared state, so it is
 * emptied again on destruction.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { distinctUntilChanged, filter, map } from 'rxjs';
import type { NewsItem } from '@core/rest/news';
import { ANALYTICS } from '@core/tokens';
import { clearNews, getNews } from '@store/news/actions';
import { selectInstrumentNews, selectInstrumentNewsError } from '@store/news/selectors';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { retrying } from '@ui/status/error.component';
import { BrowserService } from '@shell/browser.service';
import { InstrumentNewsComponent } from '@features/market';
import type { TradedInstrument } from '../order.service';

const MOST_NEWS = 20;

/** The news of an instrument. An article that the address names is opened once. */
@Component({
  selector: 'kx-instrument-news-wrapper',
  imports: [InstrumentNewsComponent, ListStateComponent],
  template: `
    <kx-list-state
      emptyText="instruments.news.empty-list"
      [error]="hasError()"
      [errorModel]="retry"
      [rows]="news()"
    >
      <ng-template>
        <div class="flex flex-col overflow-auto py-2">
          @for (item of news(); track $index) {
            <kx-instrument-news
              [content]="item"
              [symbol]="symbol()"
              (newsSelected)="onNewsSelected($event)"
            />
          }
        </div>
      </ng-template>
    </kx-list-state>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentNewsWrapperComponent {
  readonly instrumentFeed = input<TradedInstrument | null>();

  private readonly store = inject(Store);
  private readonly browser = inject(BrowserService);
  private readonly analytics = inject(ANALYTICS);

  /**
   * Being computed, it changes only with the symbol itself: a new feed object for the same
   * instrument doesn't load the news again.
   */
  protected readonly symbol = computed(() => this.instrumentFeed()?.instrument.symbol ?? undefined);
  protected readonly news = this.store.selectSignal(selectInstrumentNews);
  protected readonly hasError = this.store.selectSignal(selectInstrumentNewsError);
  /**
   * Runs the same `load` as the effect, so a retry clears the list too and uses the symbol of that
   * moment.
   */
  protected readonly retry = retrying(() => this.load());

  constructor() {
    effect(() => {
      this.symbol();
      // The effect is to depend on the symbol alone. Without `untracked`, any signal read on the
      // way through `load` would trigger it as well.
      untracked(() => this.load());
    });
    inject(DestroyRef).onDestroy(() => this.store.dispatch(clearNews()));

    const router = inject(Router);
    inject(ActivatedRoute)
      .queryParamMap.pipe(
        map((query) => query.get('link')),
        distinctUntilChanged(),
        filter((link) => link !== null),
        takeUntilDestroyed(),
      )
      .subscribe(async (link) => {
        // Replaces the history entry, so going back doesn't meet the link again, and `merge` keeps
        // the other parameters. The removal sends a null through `distinctUntilChanged`, which
        // stands before the filter, so the same link can be opened again later.
        await router.navigate([], {
          queryParams: { link: null },
          queryParamsHandling: 'merge',
          replaceUrl: true,
        });
        this.browser.openBeside(link);
      });
  }

  private load(): void {
    const symbol = this.symbol();
    // Cleared before the request, so the former instrument's articles don't stand under the new
    // symbol. Without a symbol the list just stays empty.
    this.store.dispatch(clearNews());
    if (symbol) this.store.dispatch(getNews({ symbol, max: MOST_NEWS }));
  }

  protected onNewsSelected({ url_content, url_content_type }: NewsItem): void {
    void this.analytics.logClick(url_content_type === 'html' ? 'news_headline' : 'news_secfilings');
    this.browser.openBeside(url_content);
  }
}
