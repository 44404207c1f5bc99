import { FormControl, FormGroup } from '@angular/forms';
import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { decimalText } from '@core/text/number-text';
import { tpSlAccCurValidator, tpSlPipsValidator, tpSlPriceValidator } from '../../common/level.validators';
import { roundToTick } from '../../common/pips';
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

/** What prices the instrument can have. */
type Grid = Pick<LevelTerms, 'tickSize' | 'priceDigits'>;

/** A value of 0 means that the position has no such level. */
const priceOf = (level: Decimal | null, { tickSize }: Grid) =>
  level?.value ? roundToTick(level.value, tickSize) : null;

/** The fields of one level. Only what the client does to them is told as a change. */
export class LevelForm {
  readonly group: ReturnType<typeof levelGroup>;
  private focused: LastVisitedField | null = null;
  /** As the position has it: null where it has none, or may not be changed. */
  private held: number | null = null;
  private isEditable?: boolean;

  constructor(
    readonly name: DealLevel,
    /** A translation key. */
    readonly label: string,
  ) {
    this.group = levelGroup(name);
    for (const field of [LastVisitedField.VALUE, LastVisitedField.CURRENCY] as const)
      this.group.controls[field].valueChanges.subscribe(() => this.lock(field));
  }

  get isOn(): boolean {
    return this.group.controls.checkbox.value;
  }

  /**
   * Takes over what the position has by now, unless the client has set something else. While he is in one of the
   * fields it waits.
   */
  follow(level: Decimal | null, isEditable: boolean, grid: Grid): void {
    const held = isEditable ? priceOf(level, grid) : null;
    const isSwitched = isEditable !== this.isEditable;
    if (held === this.held && !isSwitched) return;
    const isOwn = !isSwitched && this.isChanged(grid);
    if (!isSwitched && !isOwn && this.focused) return;
    this.isEditable = isEditable;
    this.held = held;
    if (isOwn) return;
    const price = held === null ? null : formatToDigits(held, grid.priceDigits);
    this.group.patchValue({ checkbox: held !== null, price, lastVisited: LastVisitedField.VALUE }, quietly);
  }

  /** Whether it differs from what the position has. */
  isChanged(grid: Grid): boolean {
    return this.price(grid) !== this.held;
  }

  toggle(isOn: boolean): void {
    if (!isOn) {
      this.focused = null;
      this.group.reset(undefined, quietly);
    }
    this.group.controls.checkbox.setValue(isOn);
  }

  /** A new level keeps its distance to the market until the client is in one of its fields. */
  visit(field: LastVisitedField, hasFocus: boolean): void {
    if (!this.isOn) return;
    this.focused = hasFocus ? field : null;
    if (this.group.controls.lastVisited.value === LastVisitedField.PIPS) this.lock(field);
  }

  private lock(field: LastVisitedField): void {
    this.group.controls.lastVisited.setValue(field, quietly);
  }

  /** Lets the fields follow the lock, all but the one that is being typed in. */
  update(terms: LevelTerms): void {
    if (!this.isOn) return;
    const { lastVisited, ...typed } = this.group.getRawValue();
    const fields = Object.entries(lockedFields(this.name, lastVisited, typed, terms));
    this.group.patchValue(Object.fromEntries(fields.filter(([name]) => name !== this.focused)), quietly);
  }

  /** What the server is sent: the position's own `level` where the client hasn't set another, and nothing for none. */
  value(level: Decimal | null, grid: Grid): Decimal | null {
    const price = this.isChanged(grid) ? this.price(grid) : priceOf(level, grid);
    return price === null ? null : createFromNumber(price, grid.priceDigits);
  }

  private price({ tickSize }: Grid): number | null {
    const typed = parseLocaleNumber(this.group.controls.price.value) || 0;
    return this.isOn ? roundToTick(typed, tickSize) : null;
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
