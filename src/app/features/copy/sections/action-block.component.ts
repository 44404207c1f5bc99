/*
 * Maps a section type to the look and the tap action of a banner, and draws that banner. The map
 * is exported so that the parent can look up a block and pass it in together with the section's
 * texts. The component adds the icons and runs the action, which either opens a deposit for the
 * current account or creates an offer and then reloads the strategy.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { CopyTradeSectionType } from '@sdk/arrangement/copy-trade-sections';
import type { RichBlock } from '@sdk/arrangement/home-sections';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { CopyActionService } from '../copy-action.service';
import { CopyStoreService } from '../copy-store.service';
import { OfferFlows } from '../offers/offer-flows.service';

/**
 * Icon and watermark are keys into COMMON_ICONS, not paths. A block without an action gets no
 * button.
 */
interface Block {
  theme: string;
  icon?: 'provider' | 'instruments';
  watermark?: 'thai-watermark';
  action?: 'offer' | 'deposit';
}

/**
 * Holds the colours without the direction of the gradient, so each entry adds its own: to the
 * right or to the bottom.
 */
const violet = 'from-banner-plum to-banner-grape text-white';
/**
 * Without "as const" both values would widen to string and no longer fit the unions in Block.
 */
const deposit = { icon: 'instruments', action: 'deposit' } as const;

/**
 * The key type admits null so that a section's type can be looked up unchecked; a type that isn't
 * listed gives undefined.
 */
export const actionBlocks = new Map<CopyTradeSectionType | null, Block>([
  [CopyTradeSectionType.RichRegisterNow, { theme: `bg-linear-to-r ${violet}` }],
  [CopyTradeSectionType.RichVerifyAccount, { theme: `bg-linear-to-b ${violet}` }],
  [
    CopyTradeSectionType.CreateOffer,
    { theme: `bg-linear-to-r ${violet}`, icon: 'provider', action: 'offer' },
  ],
  [CopyTradeSectionType.RichDepositNow, { ...deposit, theme: 'bg-linear-to-r from-surface to-primary-wash' }],
  [
    CopyTradeSectionType.RichDepositNowThai,
    { ...deposit, theme: 'bg-linear-to-r from-surface to-warning-wash', watermark: 'thai-watermark' },
  ],
]);

/** A banner. What a tap on it does follows from the type of its section alone. */
@Component({
  selector: 'kx-copy-action-block',
  imports: [ProcessingActionDirective],
  template: `
    <div
      class="relative flex items-center gap-3 overflow-hidden rounded-card p-4 shadow-card"
      [class]="block().theme"
      [kxProcessingAction]="run"
    >
      @if (block().watermark; as watermark) {
        <img alt="" class="absolute right-0 h-full opacity-20" [src]="icons[watermark]" />
      }
      <div class="min-w-0 flex-1">
        <h2 class="text-lg text-inherit">{{ data()?.titleLocalized }}</h2>
        <p class="mt-1 text-sm">{{ data()?.descriptionLocalized }}</p>
        @if (block().action) {
          <button
            type="button"
            class="mt-3 min-h-touch rounded-control border border-current px-4 font-medium"
          >
            {{ data()?.buttonTextLocalized }}
          </button>
        }
      </div>
      @if (block().icon; as icon) {
        <img alt="" class="size-20 shrink-0" [src]="icons[icon]" />
      }
    </div>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActionBlockComponent {
  /**
   * May be null: the template reads it with "?." and leaves the texts empty.
   */
  readonly data = input.required<RichBlock | null>();
  readonly block = input.required<Block>();

  protected readonly icons = inject(COMMON_ICONS);
  private readonly storeService = inject(CopyStoreService);
  private readonly actionService = inject(CopyActionService);
  private readonly offers = inject(OfferFlows);

  /**
   * An arrow function, because the template hands it over as a value and it must keep its "this".
   * For a block without an action it resolves without doing anything.
   */
  protected readonly run = async (): Promise<void> => {
    const { action } = this.block();
    const current = this.storeService.currentAccountId();
    // Without a current account a tap on a deposit banner does nothing.
    if (action === 'deposit' && current) await this.actionService.openDeposit(current);
    // Becomes false for any action but 'offer'. The strategy is reloaded only if create() resolves
    // to a truthy account id, so an offer that yields none changes nothing here.
    const accountId = action === 'offer' && (await this.offers.create());
    if (accountId) this.storeService.reloadStrategy(accountId);
  };
}
