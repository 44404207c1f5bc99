/*
 * Shows one toggle per agreement and binds it by name to a control of the form group that the
 * parent hands in, so the answers live in the parent's form and nothing is stored here. The rows
 * are derived from the jurisdiction and the current locale, and are computed again when either
 * changes.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { selectCurrentLocale } from '@core/state/selectors';
import { STATIC_URLS } from '@core/tokens';
import { LinksBesideDirective } from '@shell/links-beside.directive';
import { EscapePipe } from '@ui/text/markup.pipes';
import { iskDocuments } from './opening-form';

const texts = 'accounts.real-new.isk';

/** What the owner of an investment savings account has to agree to. */
@Component({
  selector: 'kx-isk-agreements',
  imports: [EscapePipe, IonToggle, ReactiveFormsModule, TranslatePipe],
  template: `
    <ng-container [formGroup]="flags()">
      @for (agreement of agreements(); track agreement.flag) {
        <div class="flex items-center gap-4">
          <p
            class="flex-1 text-sm [&_a]:underline"
            [innerHTML]="
              agreement.text
                | translate: ({ '0': agreement.address, '1': agreement.link | translate } | kxEscape)
            "
          ></p>
          <ion-toggle class="py-3 [&::part(label)]:m-0" [formControlName]="agreement.flag">
            <span class="sr-only">{{ agreement.link || agreement.text | translate }}</span>
          </ion-toggle>
        </div>
      }
    </ng-container>
  `,
  host: { class: 'flex flex-col gap-3' },
  hostDirectives: [LinksBesideDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IskAgreementsComponent {
  readonly flags = input.required<FormGroup>();
  /**
   * Decides which pair of documents is linked: "ba" has its own pair, and other jurisdictions
   * share one.
   */
  readonly jurisdiction = input.required<string>();

  private readonly urls = inject(STATIC_URLS);
  private readonly locale = inject(Store).selectSignal(selectCurrentLocale);

  /**
   * Each flag has to be the name of a control in the group, since the template looks it up there.
   * The first two rows share one sentence and differ only in address and link text. The last has
   * no link, so its toggle takes its hidden label from the text instead.
   */
  protected readonly agreements = computed(() => {
    const [terms, general] = iskDocuments(this.urls, this.jurisdiction(), this.locale() ?? '');
    return [
      { flag: 'flag-info', text: `${texts}.terms`, address: terms, link: `${texts}.terms.link` },
      { flag: 'flag-terms', text: `${texts}.terms`, address: general, link: `${texts}.general.terms.link` },
      { flag: 'tax-residency', text: `${texts}.taxresidency`, address: '', link: '' },
    ];
  });
}
