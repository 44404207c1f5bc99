/** The field has this text when a key is released in it. */
export function type(input: HTMLInputElement, text: string, key = 'x'): void {
  input.value = text;
  input.dispatchEvent(new KeyboardEvent('keyup', { key }));
}
