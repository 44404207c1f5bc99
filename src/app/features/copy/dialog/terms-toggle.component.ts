/*
 * Shows a toggle bound to a form control of the parent, and below it a link to the terms. The link
 * keeps its address, but its click is stopped and handed to the browser service, so the app itself
 * doesn't navigate away.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { STATIC_URLS } from '@core/tokens';
import { BrowserService } from '@shell/browser.service';

/** The client's consent to the terms of copy trading, with the way to read them. */
@Component({
  selector: 'kx-terms-toggle',
  imports: [IonToggle, ReactiveFormsModule, TranslatePipe],
  template: `
    <ion-toggle class="min-h-touch w-full" justify="start" labelPlacement="end" [formControl]="control()">
      <span class="text-sm whitespace-normal" [class.text-danger]="invalid()">{{ label() | translate }}</span>
    </ion-toggle>
    <a
      class="block w-fit py-3 text-sm"
      [href]="terms"
      (click)="$event.preventDefault(); browser.openBeside(terms)"
    >
      {{ 'tandix.subscribe.terms_doc' | translate }}
    </a>
  `,
  host: {
    class: 'block rounded-card border bg-surface px-4 pt-2',
    '[class]': 'invalid() ? "border-danger" : "border-line"',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TermsToggleComponent {
  /**
   * The parent's own control: the toggle writes straight into the parent's form, which is why
   * there is no output.
   */
  readonly control = input.required<FormControl<boolean>>();
  readonly label = input.required<string>();
  /**
   * Only colors the label and the border; the parent decides when the consent counts as missing.
   */
  readonly invalid = input(false);

  protected readonly terms = inject(STATIC_URLS).subscribeTermsDoc;
  protected readonly browser = inject(BrowserService);
}
