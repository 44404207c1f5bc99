/*
 * Loads the events of the route's kind into the shared store service and opens the chart of an
 * event's instrument. On start the kind is set first; the load follows once the base class reports
 * the connection ready, and a retry repeats that same load. Opening a row sets the chart's active
 * instrument, notes the search history and then shows the dialog, from which the user can go on to
 * an order ticket.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  type OnInit,
  computed,
  effect,
  inject,
  input,
  untracked,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, type Observable } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { selectIsGuestSession } from '@core/state/selectors';
import { wayBackTo } from '@ui/back/way-back';
import { ConnectionAwareBase } from '@shell/lifecycle/connection-aware';
import type { CorporateEventListItem } from '@store/events/model';
import { appendSearchHistory } from '@store/search/actions';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { LocalizedDatePipe } from '@ui/dates/localized-date.pipe';
import { RecreateViewKeyDirective } from '@ui/elements/recreate-view-key.directive';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { InViewportDirective } from '@ui/scroll/in-viewport.directive';
import { ListEndDirective } from '@ui/scroll/list-end.directive';
import { scrollToTop } from '@ui/scroll/scroll-to-top';
import { ScrollDirective } from '@ui/scroll/scroll.directive';
import { retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { VirtualRowDirective, VirtualRowsComponent } from '@ui/virtual-rows/virtual-rows.component';
import { ChartModalAction } from '../chart/chart-keys';
import { ChartStoreService } from '../chart/chart-store.service';
import { ChartModalService } from '../chart/modals/chart-modal.service';
import { openOrderTicket } from '../instrument/open-order-ticket';
import { CorporateEventsStoreService } from './corporate-events-store.service';
import { columnHeaders, type ShownKind } from './kinds';

/** The events of one kind, page by page. Each kind has a route, and so a list, of its own. */
@Component({
  selector: 'kx-corporate-events-list',
  imports: [
    InViewportDirective,
    InstrumentInfoComponent,
    ListEndDirective,
    ListStateComponent,
    LoaderComponent,
    LocalizedDatePipe,
    ProcessingActionDirective,
    RecreateViewKeyDirective,
    ScrollDirective,
    TranslatePipe,
    VirtualRowDirective,
    VirtualRowsComponent,
  ],
  templateUrl: './corporate-events-list.component.html',
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  providers: [ChartModalService],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CorporateEventsListComponent extends ConnectionAwareBase implements OnInit {
  /** From the route's data. */
  readonly transition = input.required<ShownKind>();

  protected readonly storeService = inject(CorporateEventsStoreService);
  protected readonly headers = computed(() => columnHeaders[this.transition()]);
  /**
   * Goes through the same method as the first load, so both ask for the same kind.
   */
  protected readonly retry = retrying(() => this.onConnectionReady());
  private readonly router = inject(Router);
  private readonly chart = inject(ChartStoreService);
  /**
   * Provided by this component, so the instance belongs to this list and goes away with it.
   */
  private readonly charts = inject(ChartModalService);
  private readonly isGuest = this.store.selectSignal(selectIsGuestSession);
  private readonly box = viewChild<ElementRef<HTMLElement>>('box');

  constructor() {
    super();
    // Reading the sort signal is what makes the effect run again; its value isn't needed. The
    // effect also runs once at the start.
    effect(() => {
      // the other direction begins with its first page
      this.storeService.sort();
      // The box is read untracked, so that its appearing or being replaced doesn't scroll the
      // list. It may not exist yet, hence the optional access.
      scrollToTop(untracked(this.box)?.nativeElement);
    });
  }

  /**
   * The kind is set before the base class starts, so that a load begun there doesn't meet the rows
   * of another kind. It can't move to the constructor, where a required input has no value yet.
   */
  override ngOnInit(): void {
    this.storeService.updateCorporateEventsKind(this.transition());
    super.ngOnInit();
  }

  protected override onConnectionReady(): void {
    this.storeService.loadCorporateEvents(this.transition());
  }

  /**
   * Returns the dialog's observable, or one that completes at once when there is no chart to show.
   */
  protected readonly open = ({
    instrument: { symbol, feedId },
  }: CorporateEventListItem): Observable<unknown> => {
    // An empty symbol is refused, but for the feed only null is: a feedId of 0 is a valid one and
    // still opens the chart.
    if (!symbol || feedId === null) return EMPTY;
    // The dialog isn't told which instrument to show, so the chart store has to hold it before the
    // dialog opens.
    this.chart.loadActiveInstrument({ symbol, feedId });
    // A guest's search history isn't added to.
    if (!this.isGuest()) this.store.dispatch(appendSearchHistory({ symbol }));

    // Names this kind's own route, so that both the back button and the order ticket refer to the
    // list the user came from.
    const from = `${AppRoutes.CORPORATE_EVENTS_LIST}/${this.transition()}`;
    const openTicket = () => openOrderTicket(this.router, from);
    return this.charts.showChartModal({
      ...defaultModalOptions,
      backButton: wayBackTo(from),
      // The ticket is handed to closeModal and not opened here, which ties it to the closing of
      // the dialog. Any other action closes the dialog with nothing to follow.
      onModalAction: (action) =>
        this.charts.closeModal(action === ChartModalAction.NEWORDER ? openTicket : undefined),
    });
  };
}
