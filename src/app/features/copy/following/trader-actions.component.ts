/*
 * Turns the actions allowed for a trader into a row of buttons, and runs the matching subscription
 * flow when one is pressed. Each action is looked up in a fixed table that gives the button's
 * text, its look and the name of a flow. The buttons share one send-once helper, which is handed
 * to whichever flow runs. When a flow returns a failure text, it goes out through actionError.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import type { TandixSubscriptionAction, TraderInvestorInfo } from '@store/copy/model';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { injectSendOnce } from '@ui/actions/send-once';
import { SubscriptionFlows } from './subscription-flows.service';

interface TraderActionButton {
  text: string;
  color: string;
  fill: 'solid' | 'outline';
  /** Without one the button is disabled. */
  flow?: Exclude<keyof SubscriptionFlows, 'reload'>;
}

const subscribe = { text: 'tandix.subscribe.subscribe', color: 'primary', fill: 'solid' } as const;
const pause = { text: 'tandix.subscribe.pause', color: 'primary', fill: 'outline' } as const;
/**
 * The text comes after the spread, so it replaces the one from pause while colour and fill stay
 * the same.
 */
const unpause = { ...pause, text: 'tandix.subscribe.unpause' };
const unsubscribe = { text: 'tandix.subscribe.unsubscribe', color: 'danger', fill: 'solid' } as const;

/**
 * The key type takes in each action, so a new one does not compile until it has a row here. The
 * blocked rows differ from their partners just by having no flow.
 */
const buttons: Readonly<Record<`${TandixSubscriptionAction}`, TraderActionButton>> = {
  Blocked: subscribe,
  Change_Account: { ...subscribe, flow: 'changeAccountAndSubscribe' },
  Deposit: { ...subscribe, flow: 'deposit' },
  Subscribe: { ...subscribe, flow: 'subscribe' },
  Blocked_Pause: pause,
  Pause: { ...pause, flow: 'pause' },
  Blocked_Unpause: unpause,
  Unpause: { ...unpause, flow: 'unpause' },
  Blocked_Unsubscribe: unsubscribe,
  Unsubscribe: { ...unsubscribe, flow: 'unsubscribe' },
};

/** The buttons under a trader's card. */
@Component({
  selector: 'kx-trader-actions',
  imports: [BusyLabelComponent, IonButton, ProcessingActionDirective],
  template: `
    @for (button of shown(); track button) {
      <ion-button
        #flow="kxProcessing"
        [color]="button.color"
        [disabled]="!button.flow"
        [fill]="button.fill"
        [kxProcessingAction]="run"
        [kxProcessingData]="button"
      >
        <kx-busy-label [isBusy]="flow.isBusy()" [label]="button.text" />
      </ion-button>
    }
  `,
  host: { class: 'grid auto-cols-fr grid-flow-col gap-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TraderActionsComponent {
  readonly traderId = input.required<number>();
  readonly investorInfo = input.required<TraderInvestorInfo>();
  readonly traderActions = input.required<readonly TandixSubscriptionAction[]>();
  /** Ready to show. */
  readonly actionError = output<string>();

  /**
   * Hands out the table's own objects. The template tracks buttons by identity, so an action that
   * stays in the list keeps its element.
   */
  protected readonly shown = computed(() => this.traderActions().map((action) => buttons[action]));
  private readonly flows = inject(SubscriptionFlows);
  private readonly sendOnce = injectSendOnce();

  protected readonly run = async ({ flow }: TraderActionButton): Promise<void> => {
    // The inputs are read at the press, so the flow gets the trader and investor shown at that
    // moment.
    const failure = flow && (await this.flows[flow](this.traderId(), this.investorInfo(), this.sendOnce));
    if (failure) this.actionError.emit(failure);
  };
}
