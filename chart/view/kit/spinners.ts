import { Logger } from '../../ground/log/logger';
import { element, panel } from './elements';
import { textInput, type Field } from './fields';
import { decimalText, INT_MAX, INT_MIN, readDecimal, readInteger } from './number-texts';
import { onEnd, Timer, type Scope } from './scope';
import { isWheelUp } from './wheel';

/** A text that came without a key, a pasted one, is read so many milliseconds after the field was left. */
const CHANGE_DELAY = 600;
const UNSELECTABLE = 'omx-widgets-unselectable';
const KEY_STEPS: Readonly<Record<string, 1 | -1>> = { ArrowUp: 1, ArrowDown: -1 };

/** A number between bounds, which is typed, or stepped by button, arrow key and wheel. */
export abstract class SpinnerBase implements Field<number> {
  readonly input = textInput('omx1-text omx-spinner-input');
  readonly element = element('span', `omx-spinner omx-corner-all ${UNSELECTABLE}`);
  onChange: Field<number>['onChange'] = null;
  /** Where a half typed text would do harm, it is read when the field is left or stepped, and not at each key. */
  protected readonly waitsForWholeText: boolean = false;
  protected value = 0;
  protected step = 1;
  private minimum = -Number.MAX_VALUE;
  private maximum = Number.MAX_VALUE;
  private readonly changeTimer: Timer;

  constructor({ signal }: Scope, upIcon = 'icon-add') {
    const { input } = this;
    this.element.append(
      element('span', 'input-label'),
      input,
      this.button(1, 'up omx-corner-tr', 'n', `${upIcon} icon-plus-1-decimal-spinner`),
      this.button(-1, 'down omx-corner-br', 's', 'icon-minus-mini icon-minus-1-decimal-spinner'),
    );
    // what was typed counts also when the dialog closes; the timer cancels itself then, so this has to come before it
    onEnd(signal, () => this.changeTimer.flush());
    this.changeTimer = new Timer(signal, () => this.readChangedText());
    input.addEventListener('change', () => this.onTextChange());
    input.addEventListener('keyup', (event) => this.onKeyUp(event));
    this.element.addEventListener('wheel', (event) => this.onWheel(event), { passive: false });
  }

  protected abstract format(value: number): string;
  /** Null rejects the text. */
  protected abstract parse(text: string): number | null;
  protected abstract valueAfterStep(direction: 1 | -1): number;

  getValue(): number {
    return this.value;
  }

  setValue(wanted: number, fire = false): void {
    const value = Math.min(Math.max(wanted, this.minimum), this.maximum);
    this.write(this.format(value));
    if (value === this.value) return;
    this.value = value;
    if (fire) this.onChange?.(value);
  }

  setMinimum(minimum: number): void {
    this.minimum = minimum;
    this.maximum = Math.max(this.maximum, minimum);
    this.setValue(this.value);
  }

  setMaximum(maximum: number): void {
    this.maximum = maximum;
    this.minimum = Math.min(this.minimum, maximum);
    this.setValue(this.value);
  }

  setStep(step: number): void {
    this.step = step;
  }

  private onKeyUp({ key }: KeyboardEvent): void {
    if (key in KEY_STEPS) this.spin(KEY_STEPS[key]);
    else if (!this.waitsForWholeText) this.commit();
  }

  /** A field without the focus only passes under the mouse, while the wheel scrolls the dialog. */
  private onWheel(event: WheelEvent): void {
    if (document.activeElement !== this.input) return;
    event.preventDefault();
    event.stopPropagation();
    this.spin(isWheelUp(event) ? 1 : -1);
  }

  private onTextChange(): void {
    if (this.waitsForWholeText) this.commit();
    else this.changeTimer.schedule(CHANGE_DELAY);
  }

  /** Makes the field's text the value, or puts the value's text back. */
  private commit(): void {
    this.changeTimer.cancel();
    const text = this.input.value;
    // the value may be finer than its text shows
    if (text === this.format(this.value)) return;
    const typed = this.parse(this.waitsForWholeText ? text : text || '0');
    this.setValue(typed === null ? this.value : (this.parse(this.format(typed)) ?? typed), true);
  }

  private readChangedText(): void {
    const typed = this.parse(this.input.value);
    if (typed === null) Logger.get().debug('changeTimer erorr');
    else if (typed !== this.value) this.commit();
  }

  /** A finger's step leaves the focus alone, so that no keyboard comes up. */
  private spin(direction: 1 | -1, byTouch = false): void {
    this.commit();
    if (!byTouch) this.input.focus({ preventScroll: true });
    const bound = direction > 0 ? this.maximum : this.minimum;
    if (this.value !== bound) this.setValue(this.valueAfterStep(direction), true);
  }

  private write(text: string): void {
    const { input } = this;
    if (input.value === text) return;
    const caret = Math.min(input.selectionStart ?? 0, text.length);
    input.value = text;
    if (document.activeElement === input) input.setSelectionRange(caret, caret);
  }

  private button(direction: 1 | -1, classes: string, points: string, icon: string): HTMLElement {
    const button = element(
      'a',
      `omx-spinner-button omx-spinner-${classes} ${UNSELECTABLE}`,
      element('span', 'omx-button-text', element('span', `omx-icon omx-icon-triangle-1-${points}`)),
      panel(`icon ${icon}`),
    );
    // a click, since a finger that moves on from here scrolls
    let byTouch = false;
    button.addEventListener('pointerdown', ({ pointerType }) => (byTouch = pointerType === 'touch'));
    button.addEventListener('mousedown', (event) => event.preventDefault());
    button.addEventListener('click', () => this.spin(direction, byTouch));
    return button;
  }
}

export class IntegerSpinner extends SpinnerBase {
  constructor(scope: Scope) {
    super(scope);
    this.setMinimum(INT_MIN);
    this.setMaximum(INT_MAX);
    this.input.addEventListener('blur', () => this.setValue(this.parse(this.input.value), true));
  }

  protected format(value: number): string {
    return String(value);
  }

  protected parse(text: string): number {
    return readInteger(text) ?? this.value;
  }

  protected valueAfterStep(direction: 1 | -1): number {
    return Math.trunc(this.value + direction * this.step);
  }
}

export class DecimalSpinner extends SpinnerBase {
  private decimals = 0;

  constructor(scope: Scope) {
    super(scope);
    this.setValue(0);
  }

  setDecimals(decimals: number): void {
    if (decimals < 0) return;
    this.decimals = decimals;
    this.setValue(this.value);
  }

  protected format(value: number): string {
    return decimalText(value, this.decimals);
  }

  protected parse(text: string): number | null {
    return readDecimal(text);
  }

  protected valueAfterStep(direction: 1 | -1): number {
    return Number(this.format(this.value + direction * this.step));
  }
}
