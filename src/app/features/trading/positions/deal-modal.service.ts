/*
 * Opens the two dialogs that go with changing a position: one to confirm a closing, one to show
 * why a request failed. Both methods hand a component and its props to the shared modal service
 * and pass back its stream unchanged.
 */
import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import type { Instrument } from '@sdk/instruments/instrument';
import type { DealModel } from '@store/positions/deal-model';
import { ModalService } from '@ui/modal/modal.service';
import type { ToastData } from '@ui/toast/toast-data';
import { TradeErrorComponent } from '../common/trade-error.component';
import { DealCloseConfirmationComponent } from './deal-close-confirmation.component';

/** Each opens when its stream is subscribed, and answers when it closes. */
@Injectable({ providedIn: 'root' })
export class DealModalService {
  private readonly modals = inject(ModalService);

  showCloseConfirmationModal(options: {
    props: { deal: DealModel; instrument: Instrument };
  }): Observable<unknown> {
    return this.modals.showModalCommon(DealCloseConfirmationComponent, options);
  }

  showErrorConfirmationModal(options: {
    /**
     * Only the two texts are asked for, so the whole notice that a failed update produces can be
     * passed as it is.
     */
    props: { instrument: Instrument; error: Pick<ToastData, 'summary' | 'detail'> };
  }): Observable<unknown> {
    return this.modals.showModalCommon(TradeErrorComponent, options);
  }
}
