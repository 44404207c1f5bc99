import { ChangeDetectionStrategy, Component, ErrorHandler, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe } from '@ngx-translate/core';
import { Subject, defaultIfEmpty, exhaustMap, filter } from 'rxjs';
import { reportFailure } from '@core/errors/end-on-failure';
import { stopEvent } from '@core/stop-event';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '../elements/ion-icon';
import { ModalService } from '../modal/modal.service';

/** A field whose value is picked from a list. It only tells of the pick: its host sets the control. */
@Component({
  selector: 'kx-input-with-modal-list',
  imports: [IonIcon, IonInput, ReactiveFormsModule, TranslatePipe],
  template: `
    <ion-input
      aria-haspopup="dialog"
      fill="outline"
      [formControl]="control()"
      [label]="label() | translate"
      [labelPlacement]="labelPlacement()"
      [readonly]="true"
      [style.--border-color]="invalid() ? 'var(--color-danger)' : null"
    >
      <ion-icon
        aria-hidden="true"
        class="kx-icon text-medium"
        slot="end"
        [class]="iconClass()"
        [src]="icon()"
      />
    </ion-input>
  `,
  host: {
    class: 'block **:cursor-pointer',
    '(click)': 'open($event)',
    '(keydown.enter)': 'open($event)',
    '(keydown.space)': 'open($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InputWithModalListComponent {
  readonly control = input.required<FormControl<string>>();
  readonly listValues = input.required<readonly string[]>();
  readonly label = input('');
  readonly labelPlacement = input<'floating' | 'stacked' | 'start' | 'end' | 'fixed'>('floating');
  readonly icon = input(inject(COMMON_ICONS).dd);
  readonly iconClass = input('');
  /** Marks the field for a reason that its control doesn't know. */
  readonly invalid = input(false);
  /** Nothing when the list was closed without a pick. */
  readonly selectValue = output<string | undefined>();

  private readonly modals = inject(ModalService);
  private readonly taps = new Subject<void>();

  constructor() {
    const errors = inject(ErrorHandler);
    this.taps
      .pipe(
        filter(() => this.control().enabled),
        exhaustMap(() => {
          const items = this.listValues().map((value) => ({ id: value, value, text: { label: value } }));
          return this.modals.pick(items).pipe(reportFailure(errors), defaultIfEmpty(undefined));
        }),
        takeUntilDestroyed(),
      )
      .subscribe((value) => this.selectValue.emit(value));
  }

  /** The form around it must not take the key for its own Enter. */
  protected open(event: Event): void {
    stopEvent(event);
    this.taps.next();
  }
}
