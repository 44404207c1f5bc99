/*
 * Edits one part of an existing offer in a dialog and sends it with the request that fits the
 * part. The dialog works on its own copy of the offer: the shown form emits changes, merge puts
 * them in, and confirm checks the form and sends the copy. For the primary conditions, an offer
 * equal to its previous one is deleted instead of saved.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { CopyActionService } from '../copy-action.service';
import { type Saved, Saving } from '../dialog/saving';
import { SavingDialogComponent } from '../dialog/saving-dialog.component';
import { type OfferFormData, type OfferPart, type OfferResult, conditionsOf, isOffersEqual } from './offer';
import { OfferConditionsComponent } from './offer-conditions.component';
import { OfferDetailsComponent } from './offer-details.component';

const headings: Readonly<Record<OfferPart, string>> = {
  details: 'tandix.strategy.new.first-step-header',
  primary: 'tandix.strategy.new.second-step-header',
  secondary: 'tandix.strategy.new.third-step-header',
};

/** Changes one part of an offer that is published. */
@Component({
  selector: 'kx-offer-edit',
  imports: [IonButton, OfferConditionsComponent, OfferDetailsComponent, SavingDialogComponent, TranslatePipe],
  template: `
    <kx-saving-dialog [heading]="headings[part()]" [saving]="saving" (confirmed)="confirm()">
      @if (part() === 'details') {
        <kx-copy-trader-offer-details #form [data]="offer()" (detailsUpdated)="merge($event)" />
      } @else {
        <kx-copy-trader-offer-conditions #form [offer]="offer()" (detailsUpdated)="merge($event)" />
      }
      @if (changesPlan()) {
        <ion-button below expand="block" fill="clear" (click)="reset()">
          {{ 'tandix.strategy.reset-conditions' | translate }}
        </ion-button>
      }
    </kx-saving-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OfferEditComponent {
  readonly part = input.required<OfferPart>();
  readonly offerFormData = input.required<OfferFormData>();
  readonly onSend = input.required<(saved: Saved<OfferResult>) => void>();

  protected readonly headings = headings;
  /**
   * Can be written to, yet starts again from the input when a new offerFormData arrives, which
   * drops the merged edits.
   */
  protected readonly offer = linkedSignal(this.offerFormData);
  /**
   * Without a previous offer there is nothing to go back to, so no reset button is shown. It also
   * disappears once isOffersEqual holds.
   */
  protected readonly changesPlan = computed(
    () => !!this.offer().previousOffer && !isOffersEqual(this.offer()),
  );
  protected readonly saving = new Saving(this.onSend);

  /**
   * Both branches of the template name their form the same, and the type asks just for validate,
   * so confirm need not know which part is open.
   */
  private readonly form = viewChild.required<{ validate(): boolean }>('form');
  private readonly actionService = inject(CopyActionService);

  protected merge(change: OfferFormData): void {
    this.offer.update((offer) => ({ ...offer, ...change }));
  }

  /** The offer keeps the planned one's id: a confirm cancels that, never the active one. */
  protected reset(): void {
    this.merge(conditionsOf(this.offer().previousOffer ?? {}));
  }

  protected async confirm(): Promise<void> {
    const offer = this.offer();
    if (!this.form().validate()) return;
    const result = { result: offer.traderId };
    // Closes only when send gives true; otherwise the dialog stays open with the entries kept.
    if (await this.saving.send('tandix.menu.mystrategy', this.requestFor(offer), result)) this.saving.close();
  }

  private requestFor(offer: OfferFormData) {
    // The part is tested before equality, because details and secondary conditions are saved with
    // the trader's account and never lead to a deletion.
    if (this.part() !== 'primary') return this.actionService.saveTraderAccount(offer);
    return isOffersEqual(offer)
      ? this.actionService.deleteTraderOffer(offer)
      : this.actionService.saveTraderOffer(offer);
  }
}
