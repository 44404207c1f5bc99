/*
 * Puts a text input, a textarea and a checkbox behind one shape: an element to place, an input
 * that takes the focus, and one replaceable listener. The browser's events read the live control
 * and pass its value to whatever `onChange` holds at that moment, so a listener may be set after
 * construction. Text written by code fires no such event and reaches no listener.
 */
import { element } from './elements';
import { TextLocalizer } from './labels';
import type { Scope } from './scope';

/** A widget that holds a value. */
export interface Field<Value> {
  readonly element: HTMLElement;
  /** What takes the focus, and bears the field's name. */
  readonly input: HTMLElement;
  onChange: ((value: Value) => void) | null;
}

export function textInput(classes = ''): HTMLInputElement {
  return Object.assign(element('input', classes), { type: 'text', autocomplete: 'off', spellcheck: false });
}

export class TextBox implements Field<string> {
  readonly element = textInput();
  readonly input = this.element;
  readonly text: TextLocalizer;
  readonly placeholder: TextLocalizer;
  onChange: Field<string>['onChange'] = null;

  constructor(scope: Scope) {
    const { input } = this;
    // While the localizer has a key and is enabled, a change of locale overwrites what the user
    // has typed.
    this.text = new TextLocalizer(scope, (text) => (input.value = text));
    this.placeholder = new TextLocalizer(scope, (text) => (input.placeholder = text));
    input.addEventListener('change', () => this.onChange?.(input.value));
  }
}

/** Tells its text at each key release too. */
export class TextArea implements Field<string> {
  readonly element = element('textarea');
  readonly input = this.element;
  onChange: Field<string>['onChange'] = null;

  constructor() {
    // A key release reports the text even if it is unchanged, and `change` repeats the last one,
    // so a listener has to bear the same value twice.
    for (const type of ['change', 'keyup']) {
      this.input.addEventListener(type, () => this.onChange?.(this.input.value));
    }
  }
}

export class CheckBox implements Field<boolean> {
  readonly input = Object.assign(element('input'), { type: 'checkbox' });
  /** Larger than the box, for a finger. */
  readonly element = element('label', 'omx-checkBox', this.input);
  onChange: Field<boolean>['onChange'] = null;

  constructor() {
    this.input.addEventListener('change', () => this.onChange?.(this.input.checked));
  }
}
