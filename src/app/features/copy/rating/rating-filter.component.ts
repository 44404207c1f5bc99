/*
 * Lets the user edit the bounds and the period of the rating filter. A typed bound goes through
 * commit, which either writes it to the store service or removes the filter and keeps the text
 * with its error in errorDict. The chips and rows are computed from the enabled filters of the
 * store, and a row prefers a failed text to the stored value. Whatever changes a filter must
 * therefore also tidy errorDict, or an old error would hide the new value.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PHONE } from '@core/phone';
import { COMMON_ICONS } from '@core/tokens';
import type { RatingField } from '@sdk/arrangement/copy-trade-sections';
import { ALL_RATING_PERIOD, FilterValueType } from '@store/copy/model';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { ChipsFilterComponent } from '@ui/chips-filter/chips-filter.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { injectClose } from '@ui/modal/own-modal';
import { DigitOnlyDirective } from '@ui/number-field/digit-only.directive';
import { PageComponent } from '@ui/page/page.component';
import { CopyStoreService } from '../copy-store.service';
import { isAllPeriods, chipsOf, limitsOf, boundFailure, entryOf } from './filter-rules';

/**
 * An open lower end, -Infinity, is shown as -∞.
 */
const limitText = (limit: number) => String(limit).replace('Infinity', '∞');

/** Each change goes into the store at once; the rating is loaded again by whoever opened the dialog. */
@Component({
  selector: 'kx-rating-filter-modal',
  imports: [
    BackButtonComponent,
    ChipsFilterComponent,
    DigitOnlyDirective,
    EnterDirective,
    IconButtonComponent,
    PageComponent,
    TranslatePipe,
  ],
  templateUrl: './rating-filter.component.html',
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RatingFilterComponent {
  protected readonly close = injectClose();
  private readonly phone = inject(PHONE);
  /**
   * Holds the failed text of each field by its id, since the store does not get it. commit writes
   * under the field's name and rows reads by the key of the fields map, so the two must match for
   * an error to show.
   */
  private readonly errorDict = signal<Partial<Record<string, { error: string; value: string }>>>({});
  private readonly selected = computed(() =>
    this.storeService.ratingFilter().filter(({ enabled }) => enabled),
  );

  protected readonly storeService = inject(CopyStoreService);
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly allPeriods = ALL_RATING_PERIOD;
  /** The number pad of iOS has no minus. */
  protected readonly inputMode = this.phone.platform === 'ios' ? 'text' : 'numeric';
  protected readonly chips = computed(() => chipsOf(this.selected()));
  /**
   * every is true for an empty list, so no selection at all counts as unfiltered, just like the
   * all-time period alone.
   */
  protected readonly isFiltered = computed(() => !this.selected().every(isAllPeriods));
  protected readonly period = computed(
    () => this.selected().find(({ type }) => type === FilterValueType.DATE)?.value,
  );
  protected readonly rows = computed(() =>
    [...(this.storeService.filterConfig()?.fields ?? [])]
      .filter(([, field]) => field.filterEnabled)
      .map(([id, field]) => {
        const failed = this.errorDict()[id];
        const { minValue, maxValue, precision } = limitsOf(field);
        // A failed text comes first, so the user sees what was typed beside its error, and not an
        // empty field.
        const text = (failed ?? this.selected().find((entry) => entry.id === id))?.value ?? '';
        return {
          id,
          field,
          text,
          error: failed?.error,
          limits: { minValue: limitText(minValue), maxValue: limitText(maxValue), precision },
        };
      }),
  );

  protected commit(field: RatingField, typed: HTMLInputElement): void {
    const id = field.name ?? '';
    // The cleaned text is also written back into the input: "1 234,5" becomes "1234.5". A comma is
    // read as a decimal point, so "1,234" becomes 1.234.
    const value = (typed.value = typed.value.replaceAll(',', '.').replaceAll(' ', ''));
    // An empty text skips the check and removes the filter below. Number('') is 0, so without this
    // test an emptied field would pass as a bound of zero.
    const error = value && boundFailure(field, Number(value));
    this.errorDict.update((errors) => ({ ...errors, [id]: error ? { error, value } : undefined }));
    if (error || !value) this.storeService.removeFilters([{ id }]);
    else this.storeService.updateFilters([entryOf(field, value, Number(value))]);
  }

  protected enter(field: RatingField, typed: HTMLInputElement): void {
    this.commit(field, typed);
    // takes the phone's keyboard away
    if (this.phone.isNative) typed.blur();
  }

  protected clear(id: string): void {
    // The error goes along with the filter, because a failed text has no entry in the store and
    // would otherwise stay in the row.
    this.errorDict.update((errors) => ({ ...errors, [id]: undefined }));
    this.storeService.removeFilters([{ id }]);
  }

  /** What is searched for stays. */
  protected resetAll(): void {
    this.errorDict.set({});
    // The enabled entries can include the period, so the all-time period is chosen after the
    // removal and not before it.
    this.storeService.removeFilters(this.selected());
    this.storeService.choosePeriod(ALL_RATING_PERIOD);
  }
}
