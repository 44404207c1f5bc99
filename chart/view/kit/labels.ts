import { localization } from '../../ground/handlers/localization';
import { element } from './elements';
import type { Scope } from './scope';

/** Hands a text of the dictionary to whoever shows it, at each change of its key or of the locale. */
export class TextLocalizer {
  private key: string | null = null;
  private enabled = true;
  #parameters: readonly string[] = [];

  constructor(
    private readonly scope: Scope,
    private readonly show: (text: string) => void,
  ) {
    scope.registrations.add(localization.addLocaleChangeHandler({ onLocaleChange: () => this.update() }));
  }

  get text(): string {
    return this.key === null ? '' : this.scope.dictionary.getText(this.key);
  }

  /** No dictionary has a place for them in its texts. */
  get parameters(): readonly string[] {
    return this.#parameters;
  }

  setKey(key: string | null, ...parameters: string[]): void {
    this.key = key;
    this.#parameters = parameters;
    this.update();
  }

  setEnabled(enabled: boolean): void {
    this.enabled = enabled;
    this.update();
  }

  private update(): void {
    if (this.enabled && this.key !== null) this.show(this.text);
  }
}

/** Shows the text of a key, or one that it is given. */
export class Label {
  readonly element: HTMLElement;
  readonly text: TextLocalizer;

  constructor(scope: Scope, classes = '', tag: 'div' | 'span' | 'label' | 'a' = 'div') {
    this.element = element(tag, classes);
    this.text = new TextLocalizer(scope, (text) => (this.element.textContent = text));
  }

  setKey(key: string, ...parameters: string[]): this {
    this.text.setKey(key, ...parameters);
    return this;
  }

  /** Null goes back to the key's text. */
  setText(text: string | null): void {
    this.element.textContent = text;
    this.text.setEnabled(text === null);
  }
}

export class Anchor extends Label {
  readonly title: TextLocalizer;

  constructor(scope: Scope, classes = '') {
    super(scope, classes, 'a');
    this.title = new TextLocalizer(scope, (title) => {
      if (title) this.element.title = title;
      else this.element.removeAttribute('title');
    });
  }
}
