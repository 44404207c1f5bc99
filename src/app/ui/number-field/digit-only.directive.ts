import { DOCUMENT, Directive, booleanAttribute, inject, input } from '@angular/core';
import {
  type DigitRules,
  type FieldText,
  acceptsDeletion,
  acceptsInput,
  acceptsKey,
  cleanText,
  withOwnSeparator,
} from './digit-rules';

type MaybeNumber = number | string | null | undefined;

const navigationKeys = 'Tab Escape Enter Home End ArrowLeft ArrowRight Clear Copy Paste'.split(' ');

const bound = (fallback: number) => (value: MaybeNumber) => {
  const limit = value == null || value === '' ? NaN : Number(value);
  return Number.isNaN(limit) ? fallback : limit;
};

/** Lets only a number be typed, pasted or dropped into a text field, or into the kit's input around one. */
@Directive({
  selector: '[kxDigitOnly]',
  host: {
    '(beforeinput)': 'checkInput($event)',
    '(keydown)': 'checkKey($event)',
    '(paste)': 'paste($event)',
    '(drop)': 'drop($event)',
  },
})
export class DigitOnlyDirective {
  readonly decimal = input(false, { transform: booleanAttribute });
  readonly decimalSeparator = input('.');
  readonly wholeDigitsLimit = input<number>();
  readonly decimalStep = input<number>();
  readonly allowNegatives = input(false, { transform: booleanAttribute });
  readonly negativeSign = input('-');
  readonly min = input(-Infinity, { transform: bound(-Infinity) });
  readonly max = input(Infinity, { transform: bound(Infinity) });
  readonly digitOnlyPattern = input<string>();

  private readonly document = inject(DOCUMENT);
  /** Text that has been checked already is on its way into the field. */
  private inserting = false;

  protected checkInput(event: InputEvent): void {
    const text = event.data;
    if (!text || this.inserting) return;
    const rules = this.rules();
    const accepted = acceptsInput(text, textOf(fieldOf(event)), rules);
    const own = withOwnSeparator(text, rules);
    if (accepted && own === text) return;
    event.preventDefault();
    event.stopPropagation();
    if (accepted) this.insert(own);
  }

  protected checkKey(event: KeyboardEvent): void {
    const { key } = event;
    const isCommand = (event.ctrlKey || event.metaKey) && !event.altKey;
    if (isCommand || navigationKeys.includes(key) || /^F\d/.test(key)) return;
    const field = textOf(fieldOf(event));
    const accepted =
      key === 'Backspace' || key === 'Delete'
        ? acceptsDeletion(key, field, this.rules())
        : acceptsKey(key, field, this.rules());
    if (!accepted) event.preventDefault();
  }

  protected paste(event: ClipboardEvent): void {
    event.preventDefault();
    this.insertClean(fieldOf(event), event.clipboardData?.getData('text/plain'));
  }

  protected drop(event: DragEvent): void {
    event.preventDefault();
    const field = fieldOf(event);
    field.focus();
    this.insertClean(field, event.dataTransfer?.getData('text'));
  }

  private insertClean(field: HTMLInputElement, text: string | undefined): void {
    if (text) this.insert(cleanText(text, textOf(field), this.rules(), field.maxLength));
  }

  /** As if typed, so that the change can be undone and the field tells of it. */
  private insert(text: string): void {
    if (!text) return;
    this.inserting = true;
    this.document.execCommand('insertText', false, text);
    this.inserting = false;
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

const fieldOf = (event: Event) => event.target as HTMLInputElement;

function textOf({ value, selectionStart, selectionEnd }: HTMLInputElement): FieldText {
  return { value, start: selectionStart ?? value.length, end: selectionEnd ?? value.length };
}
