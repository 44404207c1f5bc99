/*
 * Guards the ways in which text gets into a number field, and leaves the decisions to the
 * functions of `digit-rules`. Keys are judged before they change anything, and typed text is
 * judged in `textFor`. Pasted and dropped text is held back and goes in cleaned. The rules are
 * read from the inputs at each event, so a changed limit counts from the next one.
 */
import { Directive, booleanAttribute, input } from '@angular/core';
import { withLatinDigits } from '@core/text/latin-digits';
import {
  type DigitRules,
  type FieldText,
  acceptsDeletion,
  acceptsInput,
  acceptsKey,
  cleanText,
  withOwnSeparator,
} from './digit-rules';
import { LatinDigitsDirective } from './latin-digits.directive';

type MaybeNumber = number | string | null | undefined;

const navigationKeys = 'Tab Escape Enter Home End ArrowLeft ArrowRight Clear Copy Paste'.split(' ');

/**
 * Makes '5' into 5, and null, an empty string or 'abc' into the fallback. The empty string needs
 * its own test, because `Number('')` is 0 and would set a real limit.
 */
const bound = (fallback: number) => (value: MaybeNumber) => {
  const limit = value == null || value === '' ? NaN : Number(value);
  return Number.isNaN(limit) ? fallback : limit;
};

/** Lets only a number be typed, pasted or dropped into a text field, or into the kit's input around one. */
@Directive({
  selector: '[kxDigitOnly]',
  host: {
    '(keydown)': 'checkKey($event)',
    '(paste)': 'paste($event)',
    '(drop)': 'drop($event)',
  },
})
export class DigitOnlyDirective extends LatinDigitsDirective {
  readonly decimal = input(false, { transform: booleanAttribute });
  readonly decimalSeparator = input('.');
  readonly wholeDigitsLimit = input<number>();
  readonly decimalStep = input<number>();
  readonly allowNegatives = input(false, { transform: booleanAttribute });
  readonly negativeSign = input('-');
  readonly min = input(-Infinity, { transform: bound(-Infinity) });
  readonly max = input(Infinity, { transform: bound(Infinity) });
  readonly digitOnlyPattern = input<string>();

  /**
   * Refused text is answered with an empty string; accepted text gets the field's own separator.
   */
  protected override textFor(typed: string, event: InputEvent): string {
    const rules = this.rules();
    return acceptsInput(typed, textOf(fieldOf(event)), rules) ? withOwnSeparator(typed, rules) : '';
  }

  protected checkKey(event: KeyboardEvent): void {
    const key = withLatinDigits(event.key);
    // AltGr is reported as Ctrl with Alt on Windows. Such a key types a character, so it has to be
    // checked like one.
    const isCommand = (event.ctrlKey || event.metaKey) && !event.altKey;
    // F1 to F12 pass, while a plain F has no digit after it and is checked as text.
    if (isCommand || navigationKeys.includes(key) || /^F\d/.test(key)) return;
    const field = textOf(fieldOf(event));
    // Deleting needs a check of its own, as removing a separator joins the digits on both sides
    // into one whole number.
    const accepted =
      key === 'Backspace' || key === 'Delete'
        ? acceptsDeletion(key, field, this.rules())
        : acceptsKey(key, field, this.rules());
    if (!accepted) event.preventDefault();
  }

  protected paste(event: ClipboardEvent): void {
    // Without this the browser would put in the raw text as well.
    event.preventDefault();
    this.insertClean(fieldOf(event), event.clipboardData?.getData('text/plain'));
  }

  protected drop(event: DragEvent): void {
    event.preventDefault();
    const field = fieldOf(event);
    // The text is judged at the field's own caret or selection, not at the point where the mouse
    // let go.
    field.focus();
    this.insertClean(field, event.dataTransfer?.getData('text'));
  }

  private insertClean(field: HTMLInputElement, text: string | undefined): void {
    // `maxLength` is handed over because browsers hold only the user's typing to it, not text set
    // by a script. It is -1 on a field without that limit.
    if (text) this.insert(cleanText(withLatinDigits(text), textOf(field), this.rules(), field.maxLength));
  }

  private rules(): DigitRules {
    return {
      decimal: this.decimal(),
      decimalSeparator: this.decimalSeparator(),
      wholeDigitsLimit: this.wholeDigitsLimit(),
      decimalStep: this.decimalStep(),
      allowNegatives: this.allowNegatives(),
      negativeSign: this.negativeSign(),
      min: this.min(),
      max: this.max(),
      digitOnlyPattern: this.digitOnlyPattern(),
    };
  }
}

/**
 * The target is the inner input even when the directive sits on the kit's element around it.
 */
const fieldOf = (event: Event) => event.target as HTMLInputElement;

function textOf({ value, selectionStart, selectionEnd }: HTMLInputElement): FieldText {
  // Some input types, such as number, report null for the selection; the caret then counts as
  // being at the end.
  return { value, start: selectionStart ?? value.length, end: selectionEnd ?? value.length };
}
