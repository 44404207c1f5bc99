/*
 * Edits a strategy's name and description and passes changes on as a partial offer. The fields are
 * filled from data in ngOnInit before their changes are listened to, so the filling itself is not
 * reported. After that, just the picture follows the input. The host merges what is emitted and
 * calls validate before it saves or moves on.
 */
import { ChangeDetectionStrategy, Component, type OnInit, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { TranslatePipe } from '@ngx-translate/core';
import { injectFormCheck } from '@core/forms/form-check';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { CopyActionService } from '../copy-action.service';
import { UserpicComponent } from '../trader/userpic.component';
import type { OfferFormData } from './offer';
import { detailsRules } from './offer-rules';

/** A strategy's name and description, under the trader's picture. */
@Component({
  selector: 'kx-copy-trader-offer-details',
  imports: [
    FieldErrorComponent,
    IonInput,
    IonTextarea,
    ProcessingActionDirective,
    ReactiveFormsModule,
    TranslatePipe,
    UserpicComponent,
  ],
  template: `
    @let fields = offerDetailsForm.controls;
    @if (data().userpicVisible) {
      <div class="flex items-center gap-2">
        <kx-userpic class="size-16" [url]="data().userpicUrl" />
        <button
          type="button"
          class="min-h-touch px-2 font-medium text-primary"
          [kxProcessingAction]="editPicture"
        >
          {{ 'tandix.strategy.change-picture' | translate }}
        </button>
      </div>
    }
    <div>
      <ion-input
        fill="outline"
        labelPlacement="floating"
        [formControl]="fields.strategyName"
        [label]="'tandix.strategy.name' | translate"
      />
      <kx-field-error
        [control]="fields.strategyName"
        [errors]="formEvent() ? fields.strategyName.errors : null"
      />
    </div>
    <div>
      <ion-textarea
        fill="outline"
        labelPlacement="floating"
        [autoGrow]="true"
        [formControl]="fields.strategyDesc"
        [label]="'tandix.strategy.description' | translate"
        [rows]="6"
      />
      <kx-field-error [control]="fields.strategyDesc" />
    </div>
  `,
  host: { class: 'flex flex-col gap-5' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OfferDetailsComponent implements OnInit {
  /** Fills the fields once, at the start. */
  readonly data = input.required<OfferFormData>();
  readonly detailsUpdated = output<OfferFormData>();

  /**
   * Detached from its service here, so openPersonalInfo must not depend on being called as a
   * method.
   */
  protected readonly editPicture = inject(CopyActionService).openPersonalInfo;
  protected readonly offerDetailsForm = inject(NonNullableFormBuilder).group({
    strategyName: '',
    strategyDesc: '',
  });
  /**
   * The template reads this so that the OnPush view is drawn again when the name's errors may have
   * changed; the errors property alone would not cause that. Filling the form already counts as a
   * first event.
   */
  protected readonly formEvent = toSignal(this.offerDetailsForm.events);
  private readonly check = injectFormCheck();

  ngOnInit(): void {
    const { strategyName, strategyDesc } = this.data();
    // Waits for ngOnInit because a required input can't be read in the constructor. Absent texts
    // become empty strings, as both controls are non-nullable.
    this.offerDetailsForm.setValue({ strategyName: strategyName ?? '', strategyDesc: strategyDesc ?? '' });
    // The value carries both fields even if one was typed in, so a merge replaces them together.
    this.offerDetailsForm.valueChanges.subscribe((value) => this.detailsUpdated.emit(value));
  }

  /**
   * Judges what the fields hold now, not data, so the result does not depend on whether the host
   * has merged the last change.
   */
  validate(): boolean {
    return this.check(this.offerDetailsForm, detailsRules);
  }
}
