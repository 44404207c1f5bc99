/*
 * Turns the options of each standard dialog into a request for `ModalOpener` and hands back its
 * stream. A method settles which component is loaded, which classes it gets, and whether the
 * answer comes as the dialog starts to close or once it has gone. The dialogs with a component of
 * their own import it only when they are opened. Options meant for the kit travel on with
 * full-screen and centred dialogs, whereas the lists and the calendar take only the fields named
 * in their methods.
 */
import { DOCUMENT, Injectable, type Type, inject } from '@angular/core';
import type { DateRange } from '../calendar/date-range';
import type { Dayjs } from '@core/text/dates';
import { type Observable, filter, map } from 'rxjs';
import type { CostModalData } from './cost-modal.component';
import type { InfoModalData } from './info-modal.component';
import type { ModalListItem } from './modal-list-item';
import { ModalOpener } from './modal-opener';
import { MODAL_CONFIG, type ModalBehavior, type ModalOptions } from './modal-options';
import { dismissModals } from './top-modal';

/** The app's standard dialogs. Each opens when its stream is subscribed and answers once. */
@Injectable({ providedIn: 'root' })
export class ModalService {
  readonly modalConfig = inject(MODAL_CONFIG);
  private readonly page = inject(DOCUMENT);
  protected readonly opener = inject(ModalOpener);

  showFullScreenModal<Result>(
    options: ModalOptions & { component: Type<unknown> },
  ): Observable<Result | undefined> {
    // A `cssClass` left in here would replace the classes below, because the opener spreads the
    // remaining options after its own `cssClass`.
    const { cssClass: _, ...behavior } = kitOptions(options);
    return this.opener.open({
      ...behavior,
      load: () => options.component,
      props: options.props,
      classes: ['kx-modal', 'full-screen', options.modalClass],
      resultWhen: 'closed',
    });
  }

  /**
   * Expects `props.data` to hold groups of rows. It answers as soon as the sheet starts to close,
   * so the caller can go on while it slides out.
   */
  showSimpleListModal<Item extends ModalListItem>(options: ModalOptions): Observable<Item | undefined> {
    return this.opener.open({
      load: () => import('./simple-list-modal.component').then((file) => file.SimpleListModalComponent),
      props: options.props,
      classes: ['kx-modal', options.size, options.modalClass],
      resultWhen: 'closing',
    });
  }

  /** The value of the row that is picked from one group. Ends without a value when the client backs out. */
  pick<Value>(items: readonly ModalListItem<Value>[], options?: ModalOptions): Observable<Value> {
    // The items become the only group, and any `props` in the options are replaced. A picked row
    // whose value is undefined ends the stream without a value, just like backing out, but null, 0
    // and false do come through.
    return this.showSimpleListModal<ModalListItem<Value>>({ ...options, props: { data: [items] } }).pipe(
      map((item) => item?.value),
      filter((value) => value !== undefined),
    );
  }

  /**
   * Expects `props.data` to be one flat list, and answers only when the sheet has gone.
   */
  showLongListModal<Item extends ModalListItem>(options: ModalOptions): Observable<Item | undefined> {
    return this.opener.open({
      load: () => import('./long-list-modal.component').then((file) => file.LongListModalComponent),
      props: options.props,
      classes: ['kx-modal', options.size, options.modalClass],
      resultWhen: 'closed',
    });
  }

  showCalendarModal<Picked extends Dayjs | DateRange>(options: ModalOptions): Observable<Picked | undefined> {
    // These four win over entries of the same name in `props`, even when they are undefined: a
    // `minDate` given only inside `props` is lost.
    const { rangeSelection, showTimePicker, minDate, maxDate } = options;
    return this.opener.open({
      load: () => import('./calendar-modal.component').then((file) => file.CalendarModalComponent),
      props: { ...options.props, rangeSelection, showTimePicker, minDate, maxDate },
      classes: ['kx-modal', options.size, options.modalClass],
      resultWhen: 'closed',
    });
  }

  /** Answers with `info` when the client pressed the main button. */
  showInfoModal(
    options: ModalOptions & { props: { info: InfoModalData } },
  ): Observable<InfoModalData | undefined> {
    return this.showCenteredModal(
      () => import('./info-modal.component').then((file) => file.InfoModalComponent),
      options,
    );
  }

  showCostModal(
    options: ModalOptions & { props: { data: CostModalData } },
  ): Observable<CostModalData | undefined> {
    return this.showCenteredModal(
      () => import('./cost-modal.component').then((file) => file.CostModalComponent),
      options,
      'cost-modal',
    );
  }

  /** A frame with a close icon around any component. */
  showCentered<Result>(component: Type<unknown>, options: ModalOptions = {}): Observable<Result | undefined> {
    // The component goes in as an input of the frame, in place of any `props` of the caller, so it
    // gets no inputs this way.
    return this.showCenteredModal(
      () => import('./view-container-modal.component').then((file) => file.ViewContainerModalComponent),
      { ...options, props: { componentRef: component } },
    );
  }

  /**
   * Shows the component by itself, without the frame and close icon of `showCentered`, and gives
   * it the caller's `props` as inputs.
   */
  showModalCommon<Result>(component: Type<unknown>, options: ModalOptions): Observable<Result | undefined> {
    return this.showCenteredModal(() => component, options);
  }

  dismissAll(): Promise<void> {
    return dismissModals(this.page);
  }

  /**
   * Answers at the start of closing. The extra classes come from the calling method; `size` isn't
   * read, as the height share belongs to sheets and pages.
   */
  private showCenteredModal<Result>(
    load: () => Type<unknown> | Promise<Type<unknown>>,
    options: ModalOptions,
    ...classes: string[]
  ): Observable<Result | undefined> {
    return this.opener.open({
      load,
      props: options.props,
      classes: ['kx-modal', ...classes, 'centered'],
      resultWhen: 'closing',
      ...kitOptions(options),
    });
  }
}

/**
 * The options that are read in this service. A new field of `ModalOptions` that isn't the kit's
 * has to be added here, or `kitOptions` passes it on to the kit.
 */
const own = [
  'component',
  'props',
  'size',
  'modalClass',
  'rangeSelection',
  'showTimePicker',
  'minDate',
  'maxDate',
];

/** What of a caller's options is for the kit. */
export function kitOptions(options: ModalOptions): ModalBehavior {
  // Builds a new object and leaves the caller's untouched. Names that aren't in the list pass
  // through.
  return Object.fromEntries(Object.entries(options).filter(([name]) => !own.includes(name)));
}
