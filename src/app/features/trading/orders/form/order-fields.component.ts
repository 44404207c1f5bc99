/*
 * Shows the fields of the order form and passes on to it what the client does. The form comes from
 * the injector and holds all the order's data, so a screen above has to provide it. What is shown
 * is computed from the form's signals, which lets the view follow although the form is written
 * without events. Picks from the lists reach the form when they are emitted, so backing out
 * changes nothing.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { decimalText } from '@core/text/number-text';
import { COMMON_ICONS } from '@core/tokens';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { LocalizedDatePipe } from '@ui/dates/localized-date.pipe';
import { IonIcon } from '@ui/elements/ion-icon';
import type { LevelName } from '../../common/levels';
import { NumberFieldComponent } from '../../common/number-field.component';
import { OrderExpiration } from '../order-enums';
import { volumePresets } from './model';
import { expirationText, OrderChoicesService } from './order-choices.service';
import { OrderFormBase, type TypedField } from './order-form-base';

/** Until what a toggle opens is there. */
const OPENING_MS = 50;

/**
 * The fields of the order screen that it stands in. What is marked `sides` follows the type, `amountHelp` goes into the
 * amount's field, and all other content follows that field.
 */
@Component({
  selector: 'kx-order-fields',
  imports: [
    IonIcon,
    IonToggle,
    LocalizedDatePipe,
    NumberFieldComponent,
    ProcessingActionDirective,
    TranslatePipe,
  ],
  templateUrl: './order-fields.component.html',
  host: { class: 'flex flex-col gap-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderFieldsComponent {
  readonly isTypeFixed = input(false);
  /** Else only a waiting order shows one. */
  readonly alwaysHasPrice = input(false);
  /**
   * Silences the messages of `messageOf` as well.
   */
  readonly disabled = input(false);
  readonly amountDigits = input(2);

  protected readonly form = inject(OrderFormBase);
  protected readonly controls = this.form.orderForm.controls;
  protected readonly icons = inject(COMMON_ICONS);
  private readonly choices = inject(OrderChoicesService);

  protected readonly types = ['market', 'limit', 'stop'] as const;
  protected readonly levels = [
    { name: 'takeProfit', label: 'positions.dialog.tp' },
    { name: 'stopLoss', label: 'positions.dialog.sl' },
  ] as const;
  protected readonly kinds = OrderExpiration;

  /**
   * Empty until the form has been given an instrument.
   */
  protected readonly presets = computed(() => {
    const instrument = this.form.draft().instrumentFeed?.instrument;
    return instrument ? volumePresets(instrument) : [];
  });
  private readonly expirationKind = computed(() => this.form.draft().expiration.value);
  protected readonly expiration = computed(() =>
    expirationText(this.expirationKind(), this.form.expirationTimes()),
  );

  /**
   * Kept as an arrow function, so `this` holds when the function is handed over as a value. The
   * volume is written in `tap`, thus only while someone is subscribed.
   */
  protected readonly showVolumeOptions = () =>
    this.choices.showVolumeOptions(this.presets()).pipe(tap((volume) => this.form.pickVolume(volume)));

  /**
   * The times are renewed before they are read, since the list's dates are built from them once,
   * on opening. A custom moment picked earlier survives the renewal.
   */
  protected readonly showExpirationOptions = () => {
    this.form.renewExpirations();
    return this.choices
      .showExpirationOptions(this.form.expirationTimes())
      .pipe(tap(({ kind, time }) => this.form.updateExpiration(kind, time)));
  };

  /** An empty key while there is nothing to say. */
  protected messageOf(field: TypedField) {
    // The state holds an error only for a touched field, so an untouched one stays without a
    // message. Each figure keeps its name and becomes text, ready for the placeholders of the
    // translation.
    const error = this.disabled() ? undefined : this.form.state().errors[field];
    const figures = Object.entries(error?.args ?? {}).map(([place, figure]) => [place, decimalText(figure)]);
    return { key: error ? `orders.validations.${error.type}` : '', figures: Object.fromEntries(figures) };
  }

  protected onToggleChanged(level: LevelName, isOn: boolean, block: HTMLElement): void {
    this.form.toggleLevel(level, isOn);
    if (isOn) reveal(block);
  }

  /**
   * On starts with the day kind. Off writes GTC, which the form stores as an unchecked expiration.
   */
  protected onExpirationToggleChanged(isOn: boolean, block: HTMLElement): void {
    this.form.updateExpiration(isOn ? OrderExpiration.DAY : OrderExpiration.GTC);
    if (isOn) reveal(block);
  }
}

/**
 * Scrolling at once would go by the block's height before its new content is laid out. With
 * `nearest`, a block already in full view doesn't move.
 */
function reveal(block: HTMLElement): void {
  setTimeout(() => block.scrollIntoView({ behavior: 'smooth', block: 'nearest' }), OPENING_MS);
}
