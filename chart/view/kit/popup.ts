import { panel, setPixels } from './elements';
import { boxOf, keptInside, placedAgainst, viewport, type Place } from './placing';
import { Timer } from './scope';

/** All that anybody outside the kit may do with a pop-up. */
export interface IPopupExtension {
  hide(): void;
}

const showing = new Set<Popup>();

/** A layer over the page that is shown once, and hides at a press outside it. */
export class Popup implements IPopupExtension {
  protected readonly content = panel('popupContent');
  readonly element = panel('omx-popup', this.content);
  private readonly life = new AbortController();
  readonly signal = this.life.signal;
  onClose: (() => void) | null = null;
  private focusedBefore: HTMLElement | null = null;

  /** `opener` counts as inside. A pop-up belongs to the one that its opener stands in, and goes with it. */
  constructor(
    classes: string,
    private readonly opener?: HTMLElement,
  ) {
    this.element.className += ` ${classes}`;
    this.element.tabIndex = -1;
  }

  get isShowing(): boolean {
    return showing.has(this);
  }

  setWidget(widget: HTMLElement): void {
    this.content.replaceChildren(widget);
  }

  show(): void {
    showing.add(this);
    this.focusedBefore = focused();
    document.body.append(this.element);
    const hideIfOutside = (event: Event) => this.holds(event) || this.hide();
    document.addEventListener('pointerdown', hideIfOutside, { signal: this.signal, capture: true });
  }

  hide(): void {
    if (!showing.delete(this)) return;
    for (const popup of this.opened) popup.hide();
    if (this.element.contains(focused())) {
      // a field tells what was typed into it when it loses the focus
      focused()?.blur();
      this.focusedBefore?.focus({ preventScroll: true });
    }
    this.element.remove();
    this.discard();
  }

  /** Ends the pop-up's life, also that of one that never came to be shown. */
  discard(): void {
    this.life.abort();
    this.onClose?.();
  }

  setPopupPosition({ left, top }: Place): void {
    // the page may have positioned its body
    setPixels(this.element, { left: 0, top: 0 });
    const origin = boxOf(this.element);
    setPixels(this.element, { left: left - origin.left, top: top - origin.top });
  }

  /** Whether the event is this pop-up's, or that of one that it opened. */
  protected holds(event: Event): boolean {
    const isOwn = event.composedPath().some((target) => target === this.element || target === this.opener);
    return isOwn || this.opened.some((popup) => popup.holds(event));
  }

  private get opened(): Popup[] {
    return [...showing].filter(({ opener }) => opener && this.element.contains(opener));
  }
}

/** A pop-up without the browser's menu, which a resize of the window closes. */
export class PopupPanel extends Popup {
  /** A soft keyboard has come; its going and coming again are no reason to close. */
  private resizedWhileTyping = false;

  constructor(classes = '', opener?: HTMLElement) {
    super(`omx-widgets-widgetPopup ${classes}`, opener);
    const { signal } = this;
    const afterResize = new Timer(signal, () => {
      this.resizedWhileTyping ||= focused()?.matches('input[type=text], textarea') ?? false;
      if (this.resizedWhileTyping) this.keepInsideDocument();
      else this.hide();
    });
    window.addEventListener('resize', () => afterResize.schedule(), { signal });
    this.element.addEventListener('contextmenu', (event) => {
      const target = event.target as Element;
      if ([target, target.parentElement].some((near) => near?.className.includes('can-select'))) return;
      event.preventDefault();
      event.stopPropagation();
    });
  }

  showRelativeTo(target: HTMLElement): void {
    this.show();
    this.setPopupPosition(placedAgainst(viewport(), boxOf(target), boxOf(this.element)));
    this.keepInsideDocument();
  }

  keepInsideDocument(): void {
    this.setPopupPosition(keptInside(viewport(), boxOf(this.element)));
  }
}

function focused(): HTMLElement | null {
  return document.activeElement as HTMLElement | null;
}
