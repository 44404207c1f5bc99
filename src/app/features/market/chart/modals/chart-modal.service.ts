/*
 * Opens the chart, its indicator page and its smaller sheets as modals, loading each component
 * when it is needed. The chart gets a subject through its props and reports its buttons on it; the
 * handler closes the chart or goes on to the order ticket, unless the caller brings its own. The
 * overlay and the subject of the latest chart are kept in fields, which `closeModal` uses to
 * dismiss the one and complete the other.
 */
import { Injectable, type Type, inject } from '@angular/core';
import { Router } from '@angular/router';
import type { IndicatorCategory, IndicatorSettings } from '@chart-api';
import { defer, type Observable, Subject } from 'rxjs';
import { ANALYTICS } from '@core/tokens';
import type { Dividend, Earning, Split } from '@sdk/events/corporate-events';
import type { ModalOptions } from '@ui/modal/modal-options';
import { kitOptions, ModalService } from '@ui/modal/modal.service';
import { openOrderTicket } from '../../instrument/open-order-ticket';
import { ChartModalAction } from '../chart-keys';

export interface ChartModalOptions extends ModalOptions {
  /** A translation key, or a text that is translated already. */
  backButton: { text: string };
  /** Takes the place of what the chart's buttons do by themselves. */
  onModalAction?: (action: ChartModalAction) => void;
}

/**
 * The type parameter ties the data to the card, so that a split can't be passed where a dividend
 * is expected.
 */
export interface EventCardOptions<Event> extends ModalOptions {
  props: { data: Event };
}

/**
 * The dialogs that belong to a chart, beside all those of `ModalService`. Each screen provides one of its own, whose
 * `closeModal` closes the chart that this screen has opened.
 */
@Injectable()
export class ChartModalService extends ModalService {
  private readonly analytics = inject(ANALYTICS);
  private readonly router = inject(Router);
  /**
   * Set when the overlay has opened. Before that, `closeModal` has nothing to dismiss and doesn't
   * call `after`.
   */
  private modalOverlay: HTMLIonModalElement | undefined;
  private modalAction: Subject<ChartModalAction> | undefined;

  /** The chart of the active instrument, over the screen that the client stays on. */
  showChartModal(options: ChartModalOptions): Observable<unknown> {
    // The two options meant for this method are taken out, so that `kitOptions` gets the rest.
    const { backButton, onModalAction = (action) => this.act(action), ...behavior } = options;
    // Each subscription gets its own subject and chart; without one nothing opens.
    return defer(() => {
      const modalAction = new Subject<ChartModalAction>();
      modalAction.subscribe(onModalAction);
      this.modalAction = modalAction;
      return this.opener.open({
        ...kitOptions(behavior),
        // The import runs when the modal is opened, which keeps the chart's screen out of the code
        // loaded before.
        load: () =>
          import('../screen/chart-modal-wrapper.component').then((file) => file.ChartModalWrapperComponent),
        props: { ...options.props, backButton, modalAction },
        classes: [options.size, options.modalClass],
        resultWhen: 'closed',
        // The overlay is known from here on, and the screen view is logged for a chart that did
        // open.
        opened: (modal) => {
          this.modalOverlay = modal;
          void this.analytics.logScreenView('Chart view');
        },
      });
    });
  }

  /** Closes the chart that was opened last; nothing is heard of it any more. */
  closeModal(after?: () => void): void {
    // `after` waits for the dismissal to finish, while the cleanup below happens at once, so
    // actions during the closing are no longer heard.
    void this.modalOverlay?.dismiss().then(() => after?.());
    this.cleanup();
  }

  /**
   * Completing the subject also ends the handler's subscription. A second call finds no subject
   * and does nothing.
   */
  cleanup(): void {
    this.modalAction?.complete();
    this.modalAction = undefined;
  }

  showChartIndicatorsModal(
    options: ModalOptions & { props: { indicatorCategories: readonly IndicatorCategory[] } },
  ): Observable<unknown> {
    // Opened with the same options as the chart, and its result too is asked for at 'closed',
    // unlike that of the sheets.
    return this.opener.open({
      ...kitOptions(options),
      load: () =>
        import('../indicators/chart-indicators-modal.component').then(
          (file) => file.ChartIndicatorsModalComponent,
        ),
      props: options.props,
      classes: [options.size, options.modalClass],
      resultWhen: 'closed',
    });
  }

  showSettingsModal(
    options: ModalOptions & { props: { settings: IndicatorSettings; indicatorKey: string } },
  ): Observable<unknown> {
    return this.showSheet(options, () =>
      import('../settings/chart-settings-info.component').then((file) => file.ChartSettingsInfoComponent),
    );
  }

  showDividendsModal(options: EventCardOptions<Dividend>): Observable<unknown> {
    return this.showSheet(options, () =>
      import('./event-cards').then((file) => file.DividendsModalComponent),
    );
  }

  showEarningsModal(options: EventCardOptions<Earning>): Observable<unknown> {
    return this.showSheet(options, () => import('./event-cards').then((file) => file.EarningsModalComponent));
  }

  showSplitsModal(options: EventCardOptions<Split>): Observable<unknown> {
    return this.showSheet(options, () => import('./event-cards').then((file) => file.SplitsModalComponent));
  }

  /**
   * Shared by the settings and the event cards. Of the options it takes the props, the size and
   * the class; the result is asked for at 'closing'.
   */
  private showSheet(options: ModalOptions, load: () => Promise<Type<unknown>>): Observable<unknown> {
    return this.opener.open({
      load,
      props: options.props,
      classes: ['kx-modal', options.size, options.modalClass],
      resultWhen: 'closing',
    });
  }

  /**
   * An action other than CLOSE also closes the chart first and opens the order ticket once the
   * overlay is gone.
   */
  private act(action: ChartModalAction): void {
    if (action === ChartModalAction.CLOSE) this.closeModal();
    else this.closeModal(() => openOrderTicket(this.router));
  }
}
