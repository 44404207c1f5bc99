/*
 * Shows a button for every kind of dialog and prints what the dialog answers. A click calls the
 * show function of its entry, which returns an observable from one of two services, and open
 * subscribes to it and writes each result into the answer signal. The sample rows are built once,
 * when the module loads.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { commonIcons } from '@core/common-icons';
import { dayjs } from '@core/text/dates';
import { IonButton } from '@ionic/angular/ion-button';
import type { Observable } from 'rxjs';
import type { ModalListItem } from '@ui/modal/modal-list-item';
import { ModalSize, defaultModalOptions } from '@ui/modal/modal-options';
import { ModalService } from '@ui/modal/modal.service';
import { VerificationModalService } from '@features/auth';
import { SamplePage } from './sample.page';

/**
 * The label is also the value, so rows with equal labels can't be told apart by value. Without a
 * source the primaryIcon key is left out altogether instead of being undefined.
 */
const row = (label: string, src?: string): ModalListItem => ({
  value: label,
  text: { label },
  ...(src ? { primaryIcon: { src, color: 'medium' } } : {}),
});

/**
 * An array of arrays: three groups, of three rows, one row and one row. Only Area has a second
 * icon.
 */
const chartTypes = [
  [row('Candles', commonIcons.candles), row('Bars', commonIcons.bars), row('Line', commonIcons.line)],
  [{ ...row('Area', commonIcons.area), secondaryIcon: { src: commonIcons.check, color: 'primary' } }],
  [row('A text that is so long that it needs a second line on a narrow phone')],
];
/**
 * Ids and values run from 0 to 239 while the labels run from 1 to 240, so Country 1 has the value
 * 0. Code that handles a choice must not take 0 for no choice.
 */
const countries = Array.from({ length: 240 }, (_, index) => ({
  id: index,
  value: index,
  text: { label: `Country ${index + 1}` },
}));

@Component({
  selector: 'kx-gallery-modals',
  imports: [IonButton],
  template: `
    <div class="flex flex-wrap gap-2">
      @for (modal of modals; track modal.name) {
        <ion-button fill="outline" size="small" (click)="open(modal.show())">{{ modal.name }}</ion-button>
      }
    </div>
    <output class="mt-3 block text-sm text-medium">{{ answer() }}</output>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ModalsSection {
  private readonly service = inject(ModalService);
  private readonly verification = inject(VerificationModalService);
  protected readonly answer = signal('No answer yet');

  /**
   * Each show is a function, so its dialog is asked for at the click and not while this list is
   * built. The names are tracking keys and must differ.
   */
  protected readonly modals: { name: string; show: () => Observable<unknown> }[] = [
    { name: 'Simple list', show: () => this.service.showSimpleListModal({ props: { data: chartTypes } }) },
    {
      name: 'Long list',
      show: () => this.service.showLongListModal({ props: { data: countries }, size: ModalSize.EIGHTY }),
    },
    { name: 'Day', show: () => this.service.showCalendarModal({ minDate: dayjs().subtract(9, 'day') }) },
    { name: 'Days', show: () => this.service.showCalendarModal({ rangeSelection: true }) },
    { name: 'Day and time', show: () => this.service.showCalendarModal({ showTimePicker: true }) },
    {
      name: 'Days and times',
      show: () => this.service.showCalendarModal({ rangeSelection: true, showTimePicker: true }),
    },
    {
      name: 'Information',
      // The text marks come in pairs and are nested: the danger mark opens inside the bold one and
      // closes before it.
      show: () =>
        this.service.showInfoModal({
          props: {
            info: {
              iconSrc: commonIcons.attention,
              iconColor: 'warning',
              titleText: 'Close 3 positions?',
              descriptionText:
                '%nl%They close at the current price.%eonl%%nl%Your result is %b%%danger%− 214.50 USD%eodanger%%eob%.%eonl%',
              buttonText: 'Close positions',
              backBtnText: 'Back',
            },
          },
        }),
    },
    {
      name: 'Long information',
      // 25 characters taken 120 times make a text of 3000.
      show: () =>
        this.service.showInfoModal({
          props: { info: { titleText: 'Terms', descriptionText: 'A sentence that goes on. '.repeat(120) } },
        }),
    },
    {
      name: 'Cost',
      // The two currencies differ, so the conversion rate matters, and the interest is negative
      // while the markup is positive.
      show: () =>
        this.service.showCostModal({
          props: {
            data: {
              direction: 'buy',
              markup: 1.5,
              interest: -0.42,
              accountCurrency: 'EUR',
              conversion: 0.9213,
              instrumentCurrency: 'USD',
            },
          },
        }),
    },
    { name: 'Centred', show: () => this.service.showCentered(SamplePage) },
    {
      name: 'Full screen',
      // The component comes after the spread, so it wins over a component in the defaults.
      show: () => this.service.showFullScreenModal({ ...defaultModalOptions, component: SamplePage }),
    },
    { name: 'Authenticator on', show: () => this.verification.showTotpRegistration() },
    { name: 'Authenticator off', show: () => this.verification.showTotpDeactivation() },
  ];

  protected open(answers: Observable<unknown>): void {
    // Only undefined reads as Nothing: null becomes "Answer: null" and 0 becomes "Answer: 0". An
    // observable that completes without a value leaves the previous answer on the screen.
    answers.subscribe((answer) =>
      this.answer.set(answer === undefined ? 'Nothing' : 'Answer: ' + JSON.stringify(answer)),
    );
  }
}
