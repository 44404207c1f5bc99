/*
 * Shows one chosen item in a box and opens a list of all items in a pop-up. Clicks, arrow keys and
 * callers all choose through select, which copies the item's classes, text and font to the box and
 * calls onChange if asked to. The list and its items are built once and moved into a new pop-up at
 * each opening, whose signal also ends the listeners made for it. The subclasses just supply rows
 * and style classes; their keys are the values that getValue returns.
 */
import { element, onPress, panel, setPixels } from './elements';
import type { Field } from './fields';
import { boxOf, viewport } from './placing';
import { Popup } from './popup';
import { TouchScrollPanel } from './touch-scroll-panel';

/** An item's key, the class by which the stylesheet draws its picture, and its text. */
export type Row = readonly [key: string, picture: string, text: string];

const TEXT = 'omx1-text omx1-darkText';
const CONTENT = 'omx-widgets-imageDropDownContent';
/** What an open list keeps from the window's bottom. */
const MARGIN = 10;
const KEY_STEPS: Readonly<Record<string, number>> = { ArrowUp: -1, ArrowDown: 1 };

/** A box that shows one item, and opens the list of all below itself. */
export class ImageDropDown implements Field<string> {
  private readonly shownText = panel(`${TEXT} omx-widgets-imageDropDownSelectedText`);
  readonly input = panel(
    'omx-widgets-imageDropDownSelected',
    this.shownText,
    panel('omx-widgets-imageDropDownTriggerArrow', panel('icon-arrow-down')),
  );
  private readonly content = panel(CONTENT, this.input);
  readonly element = panel('', this.content);
  onChange: Field<string>['onChange'] = null;

  private readonly list = element('ul', 'omx-dropdown-menu custom-menu');
  /**
   * A Map keeps the order of insertion, which is also the order in the list; the arrow keys rely
   * on that.
   */
  protected readonly items = new Map<string, HTMLElement>();
  private selected: string | null = null;
  private popup: Popup | null = null;

  constructor(
    rows: readonly Row[],
    classes = '',
    private readonly popupClasses = '',
  ) {
    this.element.className = `omx-widgets-imageDropDown ${classes}`;
    this.list.setAttribute('role', 'listbox');
    for (const row of rows) this.addItem(...row);
    // The same press opens and closes, depending on whether the last pop-up is still showing.
    onPress(this.input, 'combobox', () => (this.popup?.isShowing ? this.popup.hide() : this.showList()));
    this.input.addEventListener('keydown', (event) => this.stepByKey(event));
  }

  /** It may be a key that no item has. */
  getValue(): string | null {
    return this.selected;
  }

  addItem(key: string, picture: string, text: string): void {
    // A key that is already there keeps its element and its place, and gets the new text.
    const item = this.items.get(key) ?? this.newItem(key);
    item.className += ` ${picture || 'omx-noIcon'}`;
    item.textContent = text;
    // The first item becomes the selection without a call of onChange, so the box is not empty at
    // the start.
    if (this.selected === null) this.select(key, false);
  }

  /**
   * For a key without an item, the box shows the key itself, with no picture, and no item is
   * marked.
   */
  select(key: string, fire: boolean): void {
    this.selected = key;
    for (const item of this.items.values()) item.classList.remove('omx-selected');
    const item = this.items.get(key);
    // Copied after the mark was removed from the items and before it is set again, so the box
    // never takes over omx-selected.
    this.content.className = `${CONTENT} ${item?.className ?? ''}`;
    this.shownText.textContent = item ? item.textContent : key;
    this.shownText.style.fontFamily = item?.style.fontFamily ?? '';
    item?.classList.add('omx-selected');
    if (fire) this.onChange?.(key);
  }

  private newItem(key: string): HTMLElement {
    const item = element('li', `${TEXT} omx-widgets-imageDropDownItem`);
    item.setAttribute('role', 'option');
    item.addEventListener('click', () => {
      this.select(key, true);
      this.popup?.hide();
    });
    this.items.set(key, item);
    this.list.append(element('li', 'omx-widgets-unorderedlist-li', item));
    return item;
  }

  private stepByKey(event: KeyboardEvent): void {
    if (!(event.key in KEY_STEPS)) return;
    // Keeps the arrow keys from scrolling the page; other keys have left above and work as usual.
    event.preventDefault();
    const keys = [...this.items.keys()];
    // There is no wrapping: a step beyond either end finds undefined and changes nothing. If the
    // selected key has no item, indexOf gives -1, so down chooses the first item and up does
    // nothing.
    const next = keys[keys.indexOf(this.selected ?? '') + KEY_STEPS[event.key]];
    if (next !== undefined) this.select(next, true);
  }

  private showList(): void {
    const popup = new Popup(`omx1-root omx1-dropdown ${CONTENT}-popup ${this.popupClasses}`, this.input);
    this.popup = popup;
    const { signal } = popup;
    // The list is placed once at opening, so it is closed when a resize or a change of the hash
    // could leave it in the wrong place.
    for (const type of ['resize', 'hashchange'])
      window.addEventListener(type, () => popup.hide(), { signal });
    const container = panel('', this.list);
    const frame = new TouchScrollPanel(container, signal).element;
    frame.classList.add('omx-widgets-imageDropDownList');
    popup.setWidget(frame);

    const { left, top, width, height } = boxOf(this.element);
    setPixels(popup.element, { width });
    // Has to be shown before offsetHeight is read below, which is 0 for an element outside the
    // page.
    popup.show();
    const room = viewport();
    const bottom = room.top + room.height - MARGIN;
    // at the window's very edge the list covers its box, so that it is seen to have more than one item
    const listTop = Math.min(top + height, bottom - 1.6 * height);
    // In a window 600 high, a box of 30 at 100 has its list at 130, with up to 460 pixels. At 570
    // the list starts at 590 - 48 = 542 and gets 48 at most, however many items there are.
    setPixels(frame, { height: Math.min(container.offsetHeight + 2, bottom - listTop) });
    popup.setPopupPosition({ left, top: listTop });
  }
}

/**
 * The rows have no text, so a width is seen only by the picture that its class draws. The keys are
 * strings, '1' to '5'.
 */
export class LineWidthDropDown extends ImageDropDown {
  constructor() {
    const name = 'omx-widgets-lineWidthDropDown';
    const rows = ['1', '2', '3', '4', '5'].map((width): Row => [width, `${name}Item${width}`, '']);
    super(rows, name, `${name}Item-popup`);
  }
}

/** By their numbers. */
export const LINE_DASHES = ['LINE_DASH_NO', 'LINE_DASH_1', 'LINE_DASH_2', 'LINE_DASH_3', 'LINE_DASH_4'];

export class LineDashDropDown extends ImageDropDown {
  constructor() {
    const name = 'omx-widgets-dashDropDown';
    // The index 0 is replaced by a word: LINE_DASH_NO gets a class ending in ItemNone, LINE_DASH_1
    // one ending in Item1.
    const rows = LINE_DASHES.map((dash, index): Row => [dash, `${name}Item${index || 'None'}`, '']);
    super(rows, name, `${name}Item-popup`);
  }
}

const FONTS = [
  ...['Arial', 'Arial Black', 'Comic Sans MS', 'Courier', 'Courier New', 'Georgia', 'Helvetica', 'Impact'],
  ...['Palatino', 'Times New Roman', 'Trebuchet MS', 'Verdana'],
];

export class FontDropDown extends ImageDropDown {
  constructor() {
    // The key is in lower case, so that is how a font has to be passed to select: 'Courier New'
    // has the key 'courier new' and the class omx-fontCourierNew.
    const rows = FONTS.map((font): Row => [font.toLowerCase(), `omx-font${font.replaceAll(' ', '')}`, font]);
    super(rows, 'omx-widgets-fontSelector');
    // Each item is written in its own font. CSS ignores case in the names of fonts, so the key
    // will do.
    for (const [font, item] of this.items) item.style.fontFamily = `${font}, sans-serif`;
  }
}
