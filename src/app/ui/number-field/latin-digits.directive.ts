import { DOCUMENT, Directive, inject } from '@angular/core';
import { withLatinDigits } from '@core/text/latin-digits';

/** For a text field that takes a number or a code: whatever script it is typed in, the field has Latin digits. */
@Directive({
  selector: '[kxLatinDigits]',
  host: { '(beforeinput)': 'checkInput($event)', '(compositionend)': 'takeComposed($event)' },
})
export class LatinDigitsDirective {
  private readonly document = inject(DOCUMENT);
  /** Text that has been checked already is on its way into the field. */
  private inserting = false;

  protected checkInput(event: InputEvent): void {
    const typed = event.data;
    // what is being composed can't be held up
    if (!typed || !event.cancelable || this.inserting) return;
    const text = this.textFor(withLatinDigits(typed), event);
    if (text === typed) return;
    event.preventDefault();
    event.stopPropagation();
    this.insert(text);
  }

  /** What goes into the field in place of a typed text. */
  protected textFor(typed: string, _event: InputEvent): string {
    return typed;
  }

  protected takeComposed({ target }: Event): void {
    const field = target as HTMLInputElement;
    const text = withLatinDigits(field.value);
    if (text === field.value) return;
    const { selectionStart, selectionEnd } = field;
    field.value = text;
    field.setSelectionRange(selectionStart, selectionEnd);
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }

  /** As if typed, so that the change can be undone and the field tells of it. */
  protected insert(text: string): void {
    if (!text) return;
    this.inserting = true;
    this.document.execCommand('insertText', false, text);
    this.inserting = false;
  }
}
