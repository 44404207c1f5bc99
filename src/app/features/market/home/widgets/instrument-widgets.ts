/*
 * Draws one market instrument as a small card in one of seven shapes. A shared base class takes
 * the instrument through its data input and derives a caption for the name block and a formatted
 * price text. The subclasses differ in template, size and which of these parts they show. Change
 * figures and charts receive the raw numbers from data instead, so rounding for display doesn't
 * affect them. Nothing here subscribes to anything: a card changes when its inputs do.
 */
import { ChangeDetectionStrategy, Component, Directive, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { decimalText } from '@core/text/number-text';
import type { SectionInstrument } from '@sdk/arrangement/home-sections';
import { LocalizedDatePipe } from '@ui/dates/localized-date.pipe';
import { captionOf } from '@ui/instrument/instrument-caption';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { ChangeFigureComponent } from './change-figure.component';
import { LineChartComponent } from './line-chart.component';

/** An instrument as the server has sent it with its section: no figure follows the prices. */
@Directive({
  host: {
    class:
      'relative flex flex-col text-sm [--instrument-info-description-font-size:var(--text-xs)] [--instrument-info-picture-size:2rem]',
  },
})
export abstract class InstrumentWidget {
  /**
   * Required, so a template can read it without a check for a missing instrument. Reading it
   * before Angular has set the inputs throws, which is why the values derived from it are lazy
   * computed signals and not plain fields.
   */
  readonly data = input.required<SectionInstrument>();
  protected readonly caption = computed(() => captionOf(this.data()));
  /**
   * Without priceDecimals the text has no decimals. This is for display; a percentage must be
   * worked out from data().price, as the templates do.
   */
  protected readonly price = computed(() => decimalText(this.data().price, this.data().priceDecimals ?? 0));
}

/**
 * The chart has no height of its own, so flex-1 gives it whatever the header row leaves of the
 * fixed host height. Host classes here are merged with those of the base class, which supplies the
 * flex column this relies on.
 */
@Component({
  selector: 'kx-large-instrument-widget-with-chart',
  imports: [ChangeFigureComponent, InstrumentInfoComponent, LineChartComponent],
  template: `
    <span class="flex items-center gap-2 p-3 pb-1">
      <kx-instrument-info class="flex-1" [instrument]="caption()" />
      <span class="text-right">
        <kx-change-figure [base]="data().priceDayAgo" [price]="data().price" />
        <span class="font-semibold">{{ price() }}</span>
      </span>
    </span>
    <kx-line-chart class="m-px flex-1 rounded-b-card" [ChartData]="data().chart" />
  `,
  host: { class: 'h-34 w-65' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LargeWidgetComponent extends InstrumentWidget {}

/**
 * The loop puts the price under its first row, so the card reads 1Y change, price, 6M change, 1D
 * change. Reordering the periods therefore also changes which row stands above the price.
 */
@Component({
  selector: 'kx-instrument-widget-with-periods',
  imports: [ChangeFigureComponent, InstrumentInfoComponent, LineChartComponent],
  template: `
    <kx-instrument-info-column class="mb-auto" [instrument]="caption()">
      <kx-line-chart class="absolute top-3 right-3 h-8 w-17" [ChartData]="data().chart" />
    </kx-instrument-info-column>
    @for (period of periods(); track period.label) {
      <span class="flex items-baseline justify-between">
        <span class="text-xs text-medium">{{ period.label }}</span>
        <kx-change-figure [base]="period.base" [price]="data().price" />
      </span>
      @if ($first) {
        <span class="mb-1 border-b border-line pb-1 text-right font-semibold">{{ price() }}</span>
      }
    }
  `,
  host: { class: 'min-h-49 w-34 p-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PeriodsWidgetComponent extends InstrumentWidget {
  /**
   * Each row compares the same current price with a different earlier one. The array is rebuilt
   * whenever data changes, and the template tracks rows by label to keep their elements, so labels
   * must stay unique.
   */
  protected readonly periods = computed(() => [
    { label: '1Y', base: this.data().priceYearAgo },
    { label: '6M', base: this.data().priceSixMonthsAgo },
    { label: '1D', base: this.data().priceDayAgo },
  ]);
}

/**
 * The chart is projected into the name block but placed absolutely in the corner, so it takes no
 * room in the flow. The auto margin below the name block pushes the day's change and the price to
 * the bottom of the card.
 */
@Component({
  selector: 'kx-instrument-widget-simple-chart',
  imports: [ChangeFigureComponent, InstrumentInfoComponent, LineChartComponent],
  template: `
    <kx-instrument-info-column class="mb-auto" [instrument]="caption()">
      <kx-line-chart class="absolute top-3 right-3 h-8 w-17" [ChartData]="data().chart" />
    </kx-instrument-info-column>
    <kx-change-figure [base]="data().priceDayAgo" [price]="data().price" />
    <span class="text-base leading-5 font-semibold">{{ price() }}</span>
  `,
  host: { class: 'min-h-37 w-34 p-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SimpleWidgetComponent extends InstrumentWidget {}

/**
 * Shows neither price nor chart. The custom properties are set on the name block itself, nearer
 * than those the base class puts on the host, so here the description gets the larger text size
 * and may wrap. The maximum height then cuts off a description that runs too long.
 */
@Component({
  selector: 'kx-instrument-widget-minimal',
  imports: [ChangeFigureComponent, InstrumentInfoComponent],
  template: `
    <kx-instrument-info-column class="max-h-20 overflow-hidden font-semibold" [instrument]="caption()" />
    <kx-change-figure class="mt-auto text-lg" [base]="data().priceDayAgo" [price]="data().price" />
  `,
  styles: `
    kx-instrument-info-column {
      --instrument-info-symbol-display: none;
      --instrument-info-description-color: var(--color-dark);
      --instrument-info-description-font-size: var(--text-sm);
      --instrument-info-description-white-space: normal;
    }
  `,
  host: { class: 'h-37 w-34 p-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MinimalWidgetComponent extends InstrumentWidget {}

/**
 * The date badge hides itself through the :empty selector, which matches only if the span holds no
 * text at all, not even a space. That is why its brackets hug the interpolation; breaking the
 * lines in the usual way would leave an empty coloured badge when there is no date to print. The
 * widget table hands this card out for dividend sections alone, since it reads dividendInfo.
 */
@Component({
  selector: 'kx-instrument-widget-dividend',
  imports: [DecimalPipe, InstrumentInfoComponent, LocalizedDatePipe, TranslatePipe],
  template: `
    @let dividend = data().dividendInfo;
    <kx-instrument-info-column class="mb-auto" [instrument]="caption()">
      <span
        class="mt-1 inline-block rounded-mark bg-primary-wash px-1.5 text-xs leading-5 font-medium text-primary empty:hidden"
        >{{ dividend.nextPaymentDate | kxLocalizedDate: 'shortDate' : 'LOCAL' }}</span
      >
    </kx-instrument-info-column>
    <span class="text-base font-semibold whitespace-nowrap">
      {{ dividend.amountPerShare | kxDecimal }} {{ dividend.currency }}
    </span>
    <span class="text-xs text-medium">{{ 'home.instrument.dividend' | translate }}</span>
  `,
  host: { class: 'min-h-(--kx-instrument-dividend-element-height) w-34 p-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DividendWidgetComponent extends InstrumentWidget {}

/**
 * The text takes the width left beside the fixed-size chart and is cut after four lines, so a long
 * one can't stretch the card. The price itself isn't shown, only its change since a day ago.
 */
@Component({
  selector: 'kx-instrument-widget-rich-text-chart',
  imports: [ChangeFigureComponent, InstrumentInfoComponent, LineChartComponent],
  template: `
    <span class="flex items-center gap-2">
      <kx-instrument-info class="flex-1" [instrument]="caption()" />
      <kx-change-figure [base]="data().priceDayAgo" [price]="data().price" />
    </span>
    <span class="flex flex-1 items-center gap-3">
      <span class="line-clamp-4 flex-1 text-xs text-medium">{{ data().textLocalized }}</span>
      <kx-line-chart class="h-16 w-26" [ChartData]="data().chart" />
    </span>
  `,
  host: { class: 'h-34 w-70 gap-2 p-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextWidgetComponent extends InstrumentWidget {}

/**
 * Sets no width or height on its host, unlike the other cards, because it serves as a row in a
 * stacked list. The minimum width of the right-hand column helps the figures of neighbouring rows
 * line up.
 */
@Component({
  selector: 'kx-instrument-widget-inline-chart',
  imports: [ChangeFigureComponent, InstrumentInfoComponent, LineChartComponent],
  template: `
    <span class="flex items-center gap-3">
      <kx-instrument-info class="flex-1" [instrument]="caption()" />
      @if (showChart()) {
        <kx-line-chart class="h-8 w-1/5 min-w-12" [ChartData]="data().chart" />
      }
      <span class="min-w-18 text-right">
        <span class="font-semibold">{{ price() }}</span>
        <kx-change-figure class="text-xs leading-5" [base]="data().priceDayAgo" [price]="data().price" />
      </span>
    </span>
  `,
  host: { class: 'px-3 py-2.5' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InlineWidgetComponent extends InstrumentWidget {
  /**
   * The widget table passes false for the stacked kind without charts. The chart is then not
   * created at all, and the name block grows into its place.
   */
  readonly showChart = input(true);
}
