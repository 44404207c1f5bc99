/*
 * Puts fixed numbers, dates, text sizes and colours through the formatting pipes. The class holds
 * nothing but data set at creation, and the template does the rest. Each amount appears twice,
 * once plain and once with a sign and a price colour.
 */
import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { Decimal } from '@core/codec/decimals';
import { LocalizedDatePipe } from '@ui/dates/localized-date.pipe';
import { TimeAgoPipe } from '@ui/dates/time-ago.pipe';
import { PriceColorDirective } from '@ui/elements/price-color.directive';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { PlusMinusPipe } from '@ui/numbers/plus-minus.pipe';
import { ShortIdPipe } from '@ui/numbers/short-id.pipe';

/**
 * Pipes run from left to right, so kxPlusMinus gets what kxDecimal returns, not the Decimal
 * itself. The order number is quoted because 3000000000000004567 is beyond the integers a
 * JavaScript number holds exactly, and a numeric literal would lose its last digits. The countdown
 * shows nothing until async has a first value.
 */
@Component({
  selector: 'kx-gallery-figures',
  imports: [
    AsyncPipe,
    DecimalPipe,
    LocalizedDatePipe,
    PlusMinusPipe,
    PriceColorDirective,
    ShortIdPipe,
    TimeAgoPipe,
  ],
  template: `
    <div class="grid grid-cols-1 gap-x-10 gap-y-4 sm:grid-cols-2">
      <table class="w-full">
        <tbody>
          @for (amount of amounts; track $index) {
            <tr class="border-b border-line">
              <td class="py-1.5 text-right">{{ amount | kxDecimal }}</td>
              <td kxPriceColor class="pl-4 text-right font-semibold">
                {{ amount | kxDecimal | kxPlusMinus: true }}
              </td>
            </tr>
          }
        </tbody>
      </table>
      <dl class="grid grid-cols-[auto_1fr] items-baseline gap-x-4 gap-y-1.5">
        @for (format of ['shortDate', 'longDate', 'monthAbrDate', 'monthDay']; track format) {
          <dt class="text-medium">{{ format }}</dt>
          <dd class="text-right">{{ now | kxLocalizedDate: format }}</dd>
        }
        <dt class="text-medium">Order</dt>
        <dd class="text-right">{{ '3000000000000004567' | kxShortId }}</dd>
        <dt class="text-medium">Market opens in</dt>
        <dd class="text-right whitespace-nowrap">
          @if (opening | kxTimeAgo | async; as left) {
            {{ left.dd }} d {{ left.hh }} h {{ left.mm }} min {{ left.ss }} s
          }
        </dd>
      </dl>
    </div>
    <p class="mt-4 flex flex-wrap items-baseline gap-x-5 gap-y-2">
      @for (size of sizes; track size) {
        <span [class]="size">{{ size }}</span>
      }
    </p>
    <p class="mt-4 flex flex-wrap gap-2">
      @for (color of colors; track color) {
        <span class="rounded-mark border border-line px-2 py-1 text-sm" [class]="'text-' + color">{{
          color
        }}</span>
      }
    </p>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FiguresSection {
  /**
   * Covers a positive, a negative and a zero amount, with 2 and with 5 decimals. 1234567.891 has
   * one digit more than its 2 decimals.
   */
  protected readonly amounts = [
    new Decimal(1234567.891, 2),
    new Decimal(-48.1, 2),
    new Decimal(0, 2),
    new Decimal(1.08417, 5),
    new Decimal(111.11111, 5),
  ];
  /**
   * Each string is both the class and the text shown, so it has to be a complete class name.
   */
  protected readonly sizes = [
    'text-xs',
    'text-sm',
    'text-base',
    'text-lg',
    'text-xl',
    'text-1.5xl',
    'text-2xl',
  ];
  protected readonly colors = ['dark', 'medium', 'primary', 'success', 'danger', 'warning'];
  /**
   * Read once at creation, so the dates don't move on while the page is open.
   */
  protected readonly now = new Date();
  /**
   * In milliseconds, unlike the Date above. 26 hours are one day and two hours, which gives the
   * days part something to show.
   */
  protected readonly opening = Date.now() + 26 * 3600000;
}
