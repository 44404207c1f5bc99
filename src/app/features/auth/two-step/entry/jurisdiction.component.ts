/*
 * Lets a client choose one of his jurisdictions by radio button and emits its code, or undefined
 * for back. The codes from the parent become radio entries whose texts follow the language of the
 * app. One entry is selected from the start, so that confirming needs no further tap.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  computed,
  inject,
  input,
  output,
} from '@angular/core';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { RadioButtonModel } from '@ui/radio-group/radio-button.model';
import { RadioGroupComponent } from '@ui/radio-group/radio-group.component';

/**
 * Only membership counts here, not the order: cy stands before bz, yet a client with sc, bz, cy is
 * offered bz.
 */
const preferred: readonly string[] = ['cy', 'eu', 'bz', 'nz'];

/**
 * Falls back to the first code when none is preferred, and to undefined for an empty list.
 */
export const preselected = (codes: readonly string[]): string | undefined =>
  codes.find((code) => preferred.includes(code)) ?? codes[0];

/** The companies that a client has accounts with, each with its licence. */
@Component({
  selector: 'kx-jurisdiction',
  imports: [BusyLabelComponent, IonButton, RadioGroupComponent, TranslatePipe],
  template: `
    <kx-radio-group [control]="jurisdiction" [radioButtons]="entries()" [withSelection]="true" />
    <ion-button (click)="submitJurisdiction.emit(jurisdiction.value)">
      <kx-busy-label label="utils.confirm" [isBusy]="Processing()" />
    </ion-button>
    <ion-button fill="outline" (click)="submitJurisdiction.emit(undefined)">
      {{ 'utils.back' | translate }}
    </ion-button>
  `,
  host: { class: 'flex flex-col gap-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JurisdictionComponent implements OnInit {
  /** Their codes. */
  readonly jurisdictions = input.required<readonly string[]>();
  readonly Processing = input(false);
  /** Nothing means back. */
  readonly submitJurisdiction = output<string | undefined>();

  private readonly translations = inject(TranslateService);
  /**
   * Holds the code itself. It starts undefined, which the parent would read as back, until
   * ngOnInit puts the preselected code in.
   */
  protected readonly jurisdiction = new FormControl<string | undefined>(undefined, { nonNullable: true });
  protected readonly entries = computed(() =>
    this.jurisdictions().map(
      (code) =>
        new RadioButtonModel<string | undefined>({
          value: code,
          // a company that is newer than the app can still be told from the others
          label$: this.text(`${code}.main`, code.toUpperCase()),
          description$: this.text(`${code}.license`, ''),
        }),
    ),
  );

  ngOnInit(): void {
    // A required input cannot be read before it is bound, so this has to wait for ngOnInit. It
    // runs once: a later change of the list renews the entries but not the selection.
    this.jurisdiction.setValue(preselected(this.jurisdictions()));
  }

  /**
   * A key without a translation comes back as the key itself, which is how a gap is recognised: an
   * unknown code xy gets the label XY and an empty description. The stream emits again when the
   * language changes.
   */
  private text(name: string, fallback: string) {
    const key = `components.register.jurisdictions.${name}`;
    return this.translations.stream(key).pipe(map((text) => (text === key ? fallback : String(text))));
  }
}
