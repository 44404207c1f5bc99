import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterNextRender,
  booleanAttribute,
  computed,
  inject,
  input,
  output,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { PageComponent } from '@ui/page/page.component';
import { ScrollToDirective } from '@ui/scroll/scroll-to.directive';
import { NotificationComponent } from '@ui/status/notification.component';
import type { Saving } from './saving';

/** A dialog that ends in one request: its title, its failure, its content, its button and what is marked `below`. */
@Component({
  selector: 'kx-saving-dialog',
  imports: [
    BackButtonComponent,
    BusyLabelComponent,
    EnterDirective,
    IonButton,
    NotificationComponent,
    PageComponent,
    ScrollToDirective,
  ],
  template: `
    <kx-page
      plain
      class="outline-none!"
      tabindex="-1"
      [heading]="heading()"
      (kxEnter)="confirmsOnEnter() && press()"
    >
      <kx-back-button back label="utils.back" (click)="saving().close()" />

      <!-- another failure is drawn anew, and so comes into view -->
      @for (notice of [saving().notice()]; track notice) {
        @if (notice) {
          <kx-notification [kxScrollTo]="true" [notification]="notice" />
        }
      }
      @if (isOutdated()) {
        <kx-notification [notification]="{ severity: 'warn', text: outdated()! }" />
      }
      <ng-content />
      <ng-container actions>
        <ion-button expand="block" [disabled]="disabled() || isOutdated()" [fill]="fill()" (click)="press()">
          <kx-busy-label [isBusy]="saving().isBusy()" [label]="confirmText()" />
        </ion-button>
        <ng-content select="[below]" />
      </ng-container>
    </kx-page>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SavingDialogComponent {
  readonly saving = input.required<Saving<never>>();
  readonly heading = input<string>();
  readonly confirmText = input('utils.confirm');
  readonly fill = input<'solid' | 'outline'>('solid');
  readonly disabled = input(false);
  /** Why it must not be sent any more: a translation key. What it has sent itself is no reason. */
  readonly outdated = input<string>();
  readonly confirmsOnEnter = input(false, { transform: booleanAttribute });
  /** Never while the request runs or the dialog closes. */
  readonly confirmed = output();

  protected readonly isOutdated = computed(() => !!this.outdated() && !this.saving().isBusy());

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      this.saving().watchClosing();
      // the kit gives the focus to its own shell, from where no key would get here
      this.saving()
        .ownModal()
        ?.addEventListener('ionModalDidPresent', () => {
          if (!host.contains(host.ownerDocument.activeElement))
            host.querySelector<HTMLElement>('[tabindex]')?.focus();
        });
    });
  }

  protected press(): void {
    if (this.saving().isIdle && !this.isOutdated()) this.confirmed.emit();
  }
}
