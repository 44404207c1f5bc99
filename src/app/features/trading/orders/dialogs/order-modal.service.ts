/*
 * Opens the dialogs of the order ticket through one private method, which wraps the modal opener
 * in an Observable. The public methods differ in the component and props they pass, and the new
 * order dialog also takes a callback for its closing. A dialog opens on subscription, not on the
 * call, so a caller must subscribe to the returned stream.
 */
import { Injectable, inject, type Type } from '@angular/core';
import { Observable } from 'rxjs';
import type { Instrument } from '@sdk/instruments/instrument';
import type { Order } from '@sdk/trading/order';
import { ModalOpener } from '@ui/modal/modal-opener';
import type { ToastData } from '@ui/toast/toast-data';
import { TradeErrorComponent } from '../../common/trade-error.component';
import type { OrderDraft } from '../form/order-form';
import { CancelOrderModalComponent } from './cancel-order-modal.component';
import { NewOrderModalComponent } from './new-order-modal.component';

/**
 * The dialogs of the order ticket. Each stream ends once its dialog stands, and keeps taps from the screen under
 * it.
 */
@Injectable({ providedIn: 'root' })
export class OrderModalService {
  private readonly opener = inject(ModalOpener);

  /** `closed` is told when the confirmation leaves the ticket to the client again. */
  showNewOrderModal(order: Order, orderForm: OrderDraft, closed: () => void): Observable<unknown> {
    return this.show(NewOrderModalComponent, { order, orderForm }, closed);
  }

  showCloseConfirmationModal(props: {
    order: Order;
    instrument: Instrument | undefined;
  }): Observable<unknown> {
    return this.show(CancelOrderModalComponent, props);
  }

  showErrorConfirmationModal(props: {
    instrument: Instrument | undefined;
    error: ToastData;
  }): Observable<unknown> {
    return this.show(TradeErrorComponent, props);
  }

  private show(
    component: Type<unknown>,
    props: Record<string, unknown>,
    closed?: () => void,
  ): Observable<unknown> {
    // A second subscription would open a second dialog. An error from the opener before the dialog
    // stands reaches the caller.
    return new Observable((subscriber) =>
      this.opener
        .open({
          load: () => component,
          props,
          classes: ['kx-modal', 'centered'],
          resultWhen: 'closing',
          opened: (modal) => {
            // Completes before the opener reports its result at closing, so that result doesn't
            // reach the caller.
            modal.addEventListener('ionModalDidPresent', () => subscriber.complete());
            // Bound to the modal itself, so it still fires after the stream has completed.
            if (closed) modal.addEventListener('ionModalWillDismiss', closed);
          },
        })
        .subscribe(subscriber),
    );
  }
}
