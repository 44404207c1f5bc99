/*
 * Loads the sections of the contest rating and shows them under the main header, with one stream
 * in the constructor driving everything. The core store's ready stream or a retry starts a
 * request, and its outcome lands in two signals, which the list state takes as rows and error.
 * Rows of an earlier answer stay in their signal while a new request runs or after it fails.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, merge, switchMap, tap } from 'rxjs';
import { logFailure } from '@core/errors/end-on-failure';
import { CoreStoreService } from '@core/state/core-store.service';
import { ANALYTICS, COMMON_ICONS, LOGGER } from '@core/tokens';
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import type { CopyTradeSection } from '@sdk/arrangement/copy-trade-sections';
import { injectCommands } from '@sdk/inject-commands';
import { ratingHeader } from '@store/copy/rating';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { retrying } from '@ui/status/error.component';
import { SectionsComponent } from '../sections/sections.component';
import { MainHeaderComponent } from './main-header.component';

/** The rating of a contest: it belongs to no account, and its cards lead nowhere. */
@Component({
  selector: 'kx-copy-contest-wrapper',
  imports: [ListStateComponent, MainHeaderComponent, SectionsComponent],
  template: `
    <div class="border-b border-line bg-surface"><kx-main-header /></div>
    <kx-list-state
      emptySecondaryText="instruments.search.noResults"
      emptyText=""
      [emptyIcon]="icons.empty_box"
      [errorModel]="retry"
      [error]="hasFailed()"
      [rows]="sections()"
    >
      <ng-template>
        <div class="min-h-0 flex-1 overflow-auto" tabindex="0">
          <kx-sections class="kx-column pb-4" [sections]="sections() ?? []" />
        </div>
      </ng-template>
    </kx-list-state>
  `,
  host: { class: 'flex min-h-0 min-w-0 flex-1 flex-col bg-ground' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContestComponent {
  protected readonly icons = inject(COMMON_ICONS);
  /**
   * Undefined until the first answer, which keeps "not loaded yet" apart from an empty list; an
   * answer without sections is stored as [].
   */
  protected readonly sections = signal<readonly CopyTradeSection[] | undefined>(undefined);
  protected readonly hasFailed = signal(false);
  /**
   * The arrow reads retries only when it is called, so it may stand before the field that creates
   * the subject.
   */
  protected readonly retry = retrying(() => this.retries.next());
  private readonly retries = new Subject<void>();

  constructor() {
    void inject(ANALYTICS).logScreenView('copy-contest');
    const arrangement = injectCommands(ArrangementService);
    const logger = inject(LOGGER);
    const request = { arrangmentType: ArrangementType.ContestRating, header: ratingHeader([], -1) };
    // switchMap drops a request that is still running when the next trigger comes, so an older
    // answer cannot overwrite a newer one. The error tap stands before logFailure so that it sees
    // the failure itself. The inject calls and takeUntilDestroyed without an argument need the
    // constructor's injection context.
    merge(inject(CoreStoreService).isReady$, this.retries)
      .pipe(
        tap(() => this.hasFailed.set(false)),
        switchMap(() =>
          arrangement
            .arrangementCopyTradeSections(request)
            .pipe(tap({ error: () => this.hasFailed.set(true) }), logFailure(logger)),
        ),
        takeUntilDestroyed(),
      )
      .subscribe(({ sections }) => this.sections.set(sections ?? []));
  }
}
