import { ICommonHandlerCollection_Impl } from '../../ground/handlers/handler-collection';
import { localization } from '../../ground/handlers/localization';
import { element } from './elements';
import { CompositeHandlerRegistration, onEnd, type Scope } from './scope';

/** A text of the dictionary, for whoever shows it. */
export class TextLocalizer {
  private readonly handlers = new ICommonHandlerCollection_Impl();
  private key: string | null = null;
  private enabled = true;
  #parameters: readonly string[] = [];

  constructor(private readonly scope: Scope) {}

  get text(): string {
    return this.key === null ? '' : this.scope.dictionary.getText(this.key);
  }

  get hasText(): boolean {
    return this.enabled && this.key !== null;
  }

  /** No dictionary has a place for them in its texts. */
  get parameters(): readonly string[] {
    return this.#parameters;
  }

  setKey(key: string | null, ...parameters: string[]): void {
    this.key = key;
    this.#parameters = parameters;
    this.notify();
  }

  setEnabled(enabled: boolean): void {
    this.enabled = enabled;
    this.notify();
  }

  /** Hands the text over whenever it or the locale changes, until the scope ends. */
  showBy(show: (text: string) => void): this {
    const update = () => this.hasText && show(this.text);
    const registrations = new CompositeHandlerRegistration();
    registrations.add(this.handlers.addHandler('TextChangeHandler', { onTextChange: update }));
    registrations.add(localization.addLocaleChangeHandler({ onLocaleChange: update }));
    onEnd(this.scope.signal, () => registrations.removeHandler());
    return this;
  }

  private notify(): void {
    if (this.enabled) this.handlers.fire('TextChangeHandler');
  }
}

/** Shows the text of a key, or one that it is given. */
export class Label {
  readonly element: HTMLElement;
  readonly text: TextLocalizer;

  constructor(scope: Scope, classes = '', tag: 'div' | 'span' | 'label' | 'a' = 'div') {
    this.element = element(tag, classes);
    this.text = new TextLocalizer(scope).showBy((text) => (this.element.textContent = text));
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
    this.title = new TextLocalizer(scope).showBy((title) => {
      if (title) this.element.title = title;
      else this.element.removeAttribute('title');
    });
  }
}
