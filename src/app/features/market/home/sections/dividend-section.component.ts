/*
 * Puts the dividend widgets into a common section, with the server's description and an optional
 * button above them. The heading's button and the block's button both report a SectionTransition
 * through the same output, so the parent needs a single handler.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { type RichBlock, SectionTransition } from '@sdk/arrangement/home-sections';
import { CommonSectionComponent } from './common-section.component';

/**
 * An empty title falls back to the translated one, as null does. The block's button needs a text
 * and a transition, and the transition is compared with null so that a value of 0 would still
 * count.
 */
@Component({
  selector: 'kx-dividend-section',
  imports: [CommonSectionComponent, IonButton, TranslatePipe],
  template: `
    @let block = sectionData();
    <kx-common-section
      [buttonName]="'home.section.view-all' | translate"
      [name]="block.titleLocalized || ('home.section.dividends' | translate)"
      (sectionProceed)="dividendProceed.emit(viewAll)"
    >
      <div intro class="flex items-center justify-between gap-3 px-4 pb-3">
        <p class="text-sm text-medium">{{ block.descriptionLocalized }}</p>
        @if (block.buttonTextLocalized && block.transition !== null) {
          <ion-button
            class="shrink-0"
            fill="outline"
            size="small"
            (click)="dividendProceed.emit(block.transition)"
          >
            {{ block.buttonTextLocalized }}
          </ion-button>
        }
      </div>
      <ng-content />
    </kx-common-section>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DividendSectionComponent {
  readonly sectionData = input.required<RichBlock>();
  readonly dividendProceed = output<SectionTransition>();
  /**
   * A field because the template can't reach the imported enum.
   */
  protected readonly viewAll = SectionTransition.ViewAll;
}
