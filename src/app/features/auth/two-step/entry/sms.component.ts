/*
 * Holds the field for a one-time code, fills it from a text message where the platform allows
 * that, and emits the code for the parent to check. Each change of the field, typed or set by
 * code, passes through one subscription that updates the code and lifts an earlier refusal. A
 * message that was read is submitted without a tap. Asking for a new code empties the field and
 * starts another wait for a message.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { SelfDisableDirective } from '@ui/actions/self-disable.directive';
import { IonIcon } from '@ui/elements/ion-icon';
import { AutoFocusDirective } from '@ui/forms/auto-focus.directive';
import { EnterDirective } from '@ui/forms/enter.directive';
import { DigitOnlyDirective } from '@ui/number-field/digit-only.directive';
import { SmsReader } from './sms-reader';

/** The field for a code that was sent to the client. It calls no server, and may submit while a check runs. */
@Component({
  selector: 'kx-sms',
  imports: [
    AutoFocusDirective,
    BusyLabelComponent,
    DigitOnlyDirective,
    EnterDirective,
    IonButton,
    IonIcon,
    IonInput,
    ReactiveFormsModule,
    SelfDisableDirective,
    TranslatePipe,
  ],
  templateUrl: './sms.component.html',
  styleUrl: './entry-field.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SmsComponent {
  /** Each new value marks the code as refused, until it is edited. The parent says why. */
  readonly Error = input<unknown>();
  readonly Processing = input(false);
  /**
   * Also the filter for messages: a code that was read with any other number of characters is
   * ignored.
   */
  readonly length = input(4);
  /** A code that is known already. */
  readonly value = input<string | undefined>('');
  /** Seconds between two wishes for a new code. */
  readonly regenTime = input(30);
  readonly backBtnRequired = input(true);

  readonly generateCode = output();
  /** Nothing means back. */
  readonly submitCode = output<string | undefined>();
  /** The field was emptied for a new attempt. */
  readonly retryCode = output();

  private readonly reader = inject(SmsReader);
  private readonly life = inject(DestroyRef);
  protected readonly logo = inject(COMMON_ICONS).logo;
  protected readonly smsForm = inject(NonNullableFormBuilder).group({ smsonetime: '' });
  private readonly field = this.smsForm.controls.smsonetime;
  protected readonly code = signal('');
  protected readonly isRefused = signal(false);
  /**
   * A refused code cannot be sent again unchanged; any edit of the field makes it valid again.
   */
  protected readonly isValid = computed(() => !!this.code() && !this.isRefused());
  protected readonly secondsLeft = signal(0);

  constructor() {
    // This is the only place that writes the code signal, so values set by the effect below or by
    // readMessage count like typed ones.
    this.field.valueChanges.pipe(takeUntilDestroyed()).subscribe((code) => {
      this.code.set(code);
      this.isRefused.set(false);
    });
    // An empty or undefined value does not wipe what the client has typed.
    effect(() => {
      const known = this.value();
      if (known) this.field.setValue(known);
    });
    // A falsy value does not lift the refusal, only a change of the field does. Two equal strings
    // in a row count as one value and mark only once.
    effect(() => this.Error() && this.isRefused.set(true));

    this.reader.printAppHash();
    this.reader.offerOnKeyboard(true);
    // The bar belongs to the keyboard of the whole app, so it has to be hidden again when this
    // field goes.
    this.life.onDestroy(() => this.reader.offerOnKeyboard(false));
    afterNextRender(() => void this.readMessage());
  }

  protected submit(): void {
    if (this.isValid()) this.submitCode.emit(this.code());
  }

  protected resend(): void {
    // Brings the field back to the empty string, which also clears the code and the refusal
    // through the subscription.
    this.field.reset();
    this.retryCode.emit();
    this.generateCode.emit();
    void this.readMessage();
  }

  private async readMessage(): Promise<void> {
    const code = await this.reader.nextCode();
    // The wait can outlast the component, and an output must not emit after its destruction. The
    // length check also covers undefined, which the reader gives for no code or a failure it has
    // logged.
    if (this.life.destroyed || code?.length !== this.length()) return;
    // The subscription runs synchronously, so submit already sees the new code and a lifted
    // refusal.
    this.field.setValue(code);
    this.submit();
  }
}
