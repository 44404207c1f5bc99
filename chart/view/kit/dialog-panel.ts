/*
 * Builds a dialog from a pop-up by putting a header and a body into its content, and later widgets
 * go into the body alone. Dragging starts at the header once enableDrag was called, and every move
 * passes through keptInside, which holds the dialog in its room. The dialog is also the scope of
 * its own labels and tabs, and what they register is released when the pop-up's signal ends.
 * TabbedDialog fills the body with tabs.
 */
import { computedPixels, element, followPointer, onPress, panel, setPixels, setVisible } from './elements';
import { Anchor, Label } from './labels';
import { boxOf, centredIn, keptInside, viewport } from './placing';
import { PopupPanel } from './popup';
import { ProcessIndicator } from './process-indicator';
import { CompositeHandlerRegistration, onEnd, type Dictionary, type Scope } from './scope';
import { TabControl } from './tab-control';

/** A pop-up with a header to drag it by. It never leaves the window. */
export class DialogPanel extends PopupPanel implements Scope {
  readonly registrations = new CompositeHandlerRegistration();
  readonly headerText: Label;
  /**
   * Field initialisers run after super(), so the signal and the element of PopupPanel are there to
   * be used.
   */
  readonly processIndicator = new ProcessIndicator(this.signal, this.element);
  /** For a dialog that wants them in its header. */
  protected readonly addButton = this.headerButton('icon-add', 'addbutton');
  protected readonly backButton = this.headerButton('icon-arrow-left', 'backbutton');
  protected readonly header = panel('omx-widgets-widgetPopupHeader');
  private readonly body = panel('omx-widgets-widgetPopupBody omx-widgets-widgetPopupBodyFill');
  /** Keeps the pointer from the content during a drag. */
  private readonly shield = panel('omx-widgets-dialog-panel-shield');
  private endDrag: (() => void) | undefined;

  constructor(
    readonly dictionary: Dictionary,
    classes = '',
  ) {
    super(`omx-widgets-widgetPopupContent ${classes}`);
    this.element.setAttribute('role', 'dialog');
    this.headerText = new Label(this, 'omx-widgets-headerText');
    const help = new Anchor(this, 'omx-widgets-widgetHelp-block').element;
    help.addEventListener('pointerdown', keepFromHeader);
    setVisible(help, false);
    setVisible(this.shield, false);
    const icon = panel('omx-widgets-headerIcon');
    this.header.append(this.closeButton(), help, icon, this.headerText.element, this.shield);
    this.content.append(panel('', this.header, this.processIndicator.element, this.body));

    const hideAtEscape = (event: KeyboardEvent) => event.key === 'Escape' && this.holds(event) && this.hide();
    // Listens in the capture phase, so the key arrives here before a handler in the content could
    // stop it. The signal takes the listener off the document again.
    document.addEventListener('keydown', hideAtEscape, { signal: this.signal, capture: true });
    // Looks endDrag up only when it runs, since each drag stores another one.
    this.registrations.add(() => this.endDrag?.());
    onEnd(this.signal, () => this.registrations.removeHandler());
  }

  override setWidget(widget: HTMLElement): void {
    this.body.replaceChildren(widget);
  }

  /** Shows the dialog, and gives it the keys. */
  center(): void {
    // Shown first, because an element that isn't displayed has no size to centre by.
    this.show();
    this.setPopupPosition(centredIn(viewport(), boxOf(this.element)));
    this.keepInsideDocument();
    this.element.focus({ preventScroll: true });
  }

  enableDrag(): void {
    this.header.classList.add('omx-widgets-widgetPopupHeaderDrag');
    // Assigned as a property, so a second call replaces the handler and does not start two drags
    // at once.
    this.header.onpointerdown = (press) => this.startDrag(press);
  }

  private startDrag(press: PointerEvent): void {
    // A drag that is still going on is ended before its function is overwritten.
    this.endDrag?.();
    const { left, top, width, height } = this.element.getBoundingClientRect();
    setPixels(this.shield, { width, height });
    setVisible(this.shield, true);
    const move = ({ clientX, clientY }: PointerEvent) => {
      // The place is measured at each move, so a move that was cut short at an edge leaves no
      // error behind. Pressed at 100 with the left side at 50, the pointer at 130 wants 80; if the
      // dialog stands at 70, it moves by 10.
      const now = this.element.getBoundingClientRect();
      this.moveBy(clientX - press.clientX + left - now.left, clientY - press.clientY + top - now.top);
    };
    this.endDrag = followPointer(press, move, () => setVisible(this.shield, false));
  }

  /** To the right it may go as far as the page does. */
  private moveBy(dx: number, dy: number): void {
    const { element } = this;
    const { left, top, width, height } = boxOf(element);
    const visible = viewport();
    // Reckoned from the visible left edge: a page 1500 wide that is scrolled by 200 leaves a width
    // of 1300.
    const room = { ...visible, width: document.body.scrollWidth - visible.left };
    this.setPopupPosition(
      keptInside(room, {
        left: left + dx,
        top: top + dy,
        width: width + computedPixels(element, 'border-left-width', 'border-right-width'),
        height: height + computedPixels(element, 'border-top-width', 'border-bottom-width'),
      }),
    );
  }

  private closeButton(): HTMLElement {
    const button = this.headerButton('icon-close-modal', 'closebutton');
    button.ariaLabel = 'Close';
    const hideAtTouch = (event: Event) => {
      event.preventDefault();
      this.hide();
    };
    // preventDefault keeps the browser from sending a click after the touch, which could hit what
    // lay under the dialog. It works only in a listener that is not passive.
    button.addEventListener('touchstart', hideAtTouch, { passive: false });
    return button;
  }

  private headerButton(icon: string, name: string): HTMLElement {
    const button = element('a', `icon ${icon} omx-terminal-dialogpanel-${name}`);
    // Without this a press on the button would reach the header and begin a drag.
    button.addEventListener('pointerdown', keepFromHeader);
    // Whichever button it is, a press hides the dialog, so this holds for add and back too.
    onPress(button, 'button', () => this.hide());
    return button;
  }
}

export class TabbedDialog extends DialogPanel {
  readonly tabs = new TabControl(this);

  constructor(dictionary: Dictionary, classes: string) {
    super(dictionary, classes);
    // The tabs are created after super() returns, so they can't be handed to it and are set here.
    this.setWidget(this.tabs.element);
  }
}

function keepFromHeader(press: Event): void {
  press.stopPropagation();
}
