import { FormControl, FormGroup } from '@angular/forms';
import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { decimalText } from '@core/text/number-text';
import { tpSlAccCurValidator, tpSlPipsValidator, tpSlPriceValidator } from '../../common/level.validators';
import { formatToDigits, parseLocaleNumber } from '../../common/typed-numbers';
import { type DealLevel, LastVisitedField, type LevelTerms, lockedFields } from './model';

const quietly = { emitEvent: false };
const text = () => new FormControl<string | null>(null);

function levelGroup(level: DealLevel) {
  const hasPips = level !== 'trailingStop';
  return new FormGroup(
    {
      checkbox: new FormControl(false, { nonNullable: true }),
      price: text(),
      pips: text(),
      accCur: text(),
      lastVisited: new FormControl(hasPips ? LastVisitedField.PIPS : LastVisitedField.VALUE, {
        nonNullable: true,
      }),
    },
    [tpSlPriceValidator, ...(hasPips ? [tpSlPipsValidator] : []), tpSlAccCurValidator],
  );
}

/** The fields of one level. Only what the client does to them is told as a change. */
export class LevelForm {
  readonly group: ReturnType<typeof levelGroup>;
  private focused: LastVisitedField | null = null;

  constructor(
    readonly name: DealLevel,
    /** A translation key. */
    readonly label: string,
  ) {
    this.group = levelGroup(name);
  }

  get isOn(): boolean {
    return this.group.controls.checkbox.value;
  }

  /** As the position has it; a value of 0 means that it has none. */
  setup(level: Decimal | null, isEditable: boolean, digits: number): void {
    const price = level?.value ? formatToDigits(level.value, digits) : null;
    this.group.patchValue(
      { checkbox: !!price && isEditable, price, lastVisited: LastVisitedField.VALUE },
      quietly,
    );
  }

  toggle(isOn: boolean): void {
    if (!isOn) {
      this.focused = null;
      this.group.reset(undefined, quietly);
    }
    this.group.controls.checkbox.setValue(isOn);
  }

  /** A field that gets or loses the focus becomes the lock. */
  visit(field: LastVisitedField, hasFocus: boolean): void {
    if (!this.isOn) return;
    this.focused = hasFocus ? field : null;
    this.group.controls.lastVisited.setValue(field, quietly);
  }

  /** Lets the fields follow the lock, all but the one that is being typed in. */
  update(terms: LevelTerms): void {
    if (!this.isOn) return;
    const { lastVisited, ...typed } = this.group.getRawValue();
    const fields = Object.entries(lockedFields(this.name, lastVisited, typed, terms));
    this.group.patchValue(Object.fromEntries(fields.filter(([name]) => name !== this.focused)), quietly);
  }

  /** What the server is sent: nothing while the level is off. */
  value(digits: number): Decimal | null {
    const price = parseLocaleNumber(this.group.controls.price.value) || 0;
    return this.isOn ? createFromNumber(Number(formatToDigits(price, digits)), digits) : null;
  }

  /** The controls are written without events, so the screen is told how they stand. */
  view(terms?: LevelTerms) {
    const { price, pips, accCur } = this.group.controls;
    return {
      level: this,
      isOn: this.isOn,
      isPriceInvalid: price.invalid || pips.invalid,
      isAmountInvalid: accCur.invalid,
      fault: terms && this.group.invalid ? this.fault(terms) : null,
    };
  }

  private fault({ direction, bases, priceDigits }: LevelTerms): { key: string; price?: string } {
    const { price, accCur } = this.group.controls;
    if (accCur.invalid) return { key: 'positions.level.amount' };
    if (price.invalid || this.name === 'trailingStop') return { key: 'positions.level.price' };
    const isAbove = (this.name === 'takeProfit') === (direction === 'buy');
    return {
      key: isAbove ? 'positions.level.above' : 'positions.level.below',
      price: decimalText(bases[this.name], priceDigits),
    };
  }
}
