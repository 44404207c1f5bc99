/*
 * Shows one copy trading page, chosen by the route's transition value, which picks an entry of
 * copyPages with its selector, load action and clear actions. A new current account, a retry and
 * the base class all load through onConnectionReady, which dispatches the page's load action. The
 * answer comes back through the store into the sections signal. A pause dispatches the clear
 * actions, so the page depends on a later onConnectionReady to fill it again.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { filter } from 'rxjs';
import { COMMON_ICONS } from '@core/tokens';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import { CopyTradeSectionType } from '@sdk/arrangement/copy-trade-sections';
import { ConnectionAwareBase } from '@shell/lifecycle/connection-aware';
import { selectCurrentAccountId } from '@store/accounts/selectors';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { ScrollDirective } from '@ui/scroll/scroll.directive';
import { retrying } from '@ui/status/error.component';
import { CopyStoreService } from '../copy-store.service';
import { SectionsComponent } from '../sections/sections.component';
import { copyPages } from './copy-pages';
import { PushAlertComponent } from './push-alert.component';

/** One of the shell's four pages: the sections that the server arranges for the current account. */
@Component({
  selector: 'kx-copy-page',
  imports: [ListStateComponent, PushAlertComponent, ScrollDirective, SectionsComponent],
  template: `
    @let empty = page.empty;
    <kx-list-state
      [emptyIcon]="empty && icons[empty.icon]"
      [emptySecondaryText]="empty?.secondaryText ?? ''"
      [emptyText]="empty?.text ?? ''"
      [error]="storeService.error()"
      [errorModel]="retry"
      [rows]="sections() && !empty ? [sections()] : sections()"
    >
      <ng-template>
        <div kxScroll class="flex min-h-0 flex-1 flex-col overflow-auto">
          <div class="kx-column flex flex-1 flex-col" [class.min-h-0]="holdsCard()">
            @if (page.origin === origins.Subscriptions) {
              <kx-push-alert />
            }
            <kx-sections [from]="path" [sections]="sections() ?? []" />
          </div>
        </div>
      </ng-template>
    </kx-list-state>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CopyPageComponent extends ConnectionAwareBase {
  protected readonly storeService = inject(CopyStoreService);
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly origins = ArrangementType;
  protected readonly retry = retrying(() => this.onConnectionReady());
  /**
   * Read once from the snapshot, so an instance stays with the page it was created for. The value
   * must be a key of copyPages, since the lookup below asserts that it finds one. The order of
   * these fields matters: page needs path, and sections needs page.
   */
  protected readonly path: string = inject(ActivatedRoute).snapshot.data['transition'];
  protected readonly page = copyPages.get(this.path)!;
  protected readonly sections = this.store.selectSignal(this.page.sections);
  /** The client's own card scrolls by itself, under its head. */
  protected readonly holdsCard = computed(() =>
    this.sections()?.some(({ type }) => type === CopyTradeSectionType.ProviderCard),
  );

  /**
   * Handed to takeUntilDestroyed because ngOnInit runs outside an injection context, where the
   * operator cannot find it by itself.
   */
  private readonly life = inject(DestroyRef);
  private accountId?: number;

  override ngOnInit(): void {
    super.ngOnInit();
    this.store
      .select(selectCurrentAccountId)
      .pipe(filter(Boolean), takeUntilDestroyed(this.life))
      .subscribe((accountId) => {
        // Set before the call, which reads the id from this field. The filter has already held
        // back an undefined or zero id.
        this.accountId = accountId;
        this.onConnectionReady();
      });
  }

  protected override onConnectionReady(): void {
    // A call that comes before the account is known does nothing. No load is lost by that, as the
    // subscription in ngOnInit calls again once there is an id.
    if (this.accountId) this.store.dispatch(this.page.load({ accountId: this.accountId }));
  }

  protected override onPause(): void {
    for (const action of this.page.clear) this.store.dispatch(action);
  }
}
