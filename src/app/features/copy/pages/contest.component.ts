import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { map, switchMap } from 'rxjs';
import { CoreStoreService } from '@core/state/core-store.service';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import type { CopyTradeSection } from '@sdk/arrangement/copy-trade-sections';
import { injectCommands } from '@sdk/inject-commands';
import { ratingHeader } from '@store/copy/rating';
import { ListStateComponent } from '@ui/lists/list-state.component';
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
  protected readonly sections = signal<readonly CopyTradeSection[] | undefined>(undefined);

  constructor() {
    void inject(ANALYTICS).logScreenView('copy-contest');
    const arrangement = injectCommands(ArrangementService);
    const request = { arrangmentType: ArrangementType.ContestRating, header: ratingHeader([], -1) };
    inject(CoreStoreService)
      .isReady$.pipe(
        switchMap(() => arrangement.arrangementCopyTradeSections(request)),
        map(({ sections }) => sections ?? []),
        takeUntilDestroyed(),
      )
      .subscribe((sections) => this.sections.set(sections));
  }
}
