/*
 * Turns the gathered specs of an instrument into what the template shows: a flag, two groups of
 * rows, the conversion markup and some yes-or-no answers. All of it is derived in one computed
 * value from the single input, so it changes as a whole when new specs come in. The help dialog
 * takes its figure from the same value.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { marketFilterCountries } from '@core/locale/countries';
import type { InstrumentRule } from '@sdk/accounts/instrument-rule';
import type { Instrument } from '@sdk/instruments/instrument';
import type { User } from '@sdk/users/user';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { IonIcon } from '@ui/elements/ion-icon';
import { ExpansionComponent } from '@ui/expansion/expansion.component';
import { DetailComponent } from '@ui/lists/detail.component';
import { ModalService } from '@ui/modal/modal.service';
import { TextWrapComponent } from '@ui/text/text-wrap.component';
import { INSTRUMENT_TECH_SPECS_ICONS, type TradingHoursTable } from '@features/market';
import { conversionMarkup, mainSpecRows, moreSpecRows } from './tech-spec-rows';

export interface InstrumentSpecs {
  readonly instrument: Instrument;
  readonly rule: InstrumentRule;
  readonly user: Pick<User, 'tags'> | null | undefined;
  /**
   * The key is required but may hold undefined: the hours can come later than the rest, and the
   * specs are shown without them until then.
   */
  readonly tradingHours: TradingHoursTable | undefined;
}

/** What an instrument is, on what terms it is traded, and when. */
@Component({
  selector: 'kx-instrument-tech-specs',
  imports: [
    DetailComponent,
    ExpansionComponent,
    IonIcon,
    ProcessingActionDirective,
    TextWrapComponent,
    TranslatePipe,
  ],
  templateUrl: './instrument-tech-specs.component.html',
  styles: `
    kx-expansion {
      --expansion-header-expanded-order: 3;
      --expansion-header-height: var(--spacing-touch);
      --expansion-header-icon-display: none;
      --expansion-content-max-height: none;
      --expansion-content-padding: 0;
    }
  `,
  host: { class: 'flex flex-col gap-5 p-4 text-sm' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentTechSpecsComponent {
  /**
   * The capital letter is part of the binding: the wrapper's template sets `[InstrumentSpecs]`, so
   * both must change together.
   */
  readonly InstrumentSpecs = input.required<InstrumentSpecs>();

  protected readonly icons = inject(INSTRUMENT_TECH_SPECS_ICONS);
  private readonly modals = inject(ModalService);
  private readonly translations = inject(TranslateService);

  protected readonly clocks = ['serverTime', 'localTime'] as const;
  protected readonly techSpecsExpanded = signal(false);
  protected readonly derived = computed(() => {
    const { instrument, rule, user } = this.InstrumentSpecs();
    // Gives the text at once, as a computed value can't wait for one. For a key without a
    // translation, `instant` returns the key itself.
    const translate = (key: string): string => this.translations.instant(key);
    // Both conditions must hold: a path with '/Stocks' in it and the flag on the instrument. The
    // flag on any other path gives no, and so does a missing path.
    const isHighLiquid = !!(instrument.path?.includes('/Stocks') && instrument.highLiquid);
    // The answer on copying is added only for a user with the 'BZ' tag. For others, or while there
    // is no user, `answers` has a single entry.
    return {
      flag: marketFilterCountries[instrument.country ?? '']?.code,
      main: mainSpecRows(instrument, rule, translate),
      more: moreSpecRows(instrument, rule, translate),
      conversionMarkup: conversionMarkup(instrument),
      answers: [
        { label: 'instruments.specs.highLiquid', isYes: isHighLiquid },
        ...(user?.tags?.includes('BZ')
          ? [{ label: 'instruments.specs.copyAvailable', isYes: !!instrument.copyTradeEnabled }]
          : []),
      ],
    };
  });

  /**
   * An arrow function, so it keeps `this` when it is handed over as a value. It reads the markup
   * when called and thus shows that of the current instrument, or an empty text if there is none.
   */
  protected readonly showConversionHelp = () =>
    this.modals.showInfoModal({
      props: {
        info: {
          titleText: 'instruments.specs.conversion.label',
          descriptionText: 'instruments.specs.conversion.tooltip-content',
          descriptionTextParams: { 0: this.derived().conversionMarkup ?? '', 1: '' },
          descriptionClass: 'text-sm',
        },
      },
    });
}
