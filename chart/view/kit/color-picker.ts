/*
 * Keeps one colour and its opacity, and shows them in a swatch, a palette and an editor with a
 * text box, a square and a bar of hues. Text comes in through setColor, clicks and typing through
 * pick, and both end in take, which marks the palette's cell, repaints the slider and the swatch
 * and calls onChange. After a pick, the control that caused it refreshes just the others, so that
 * its own text or marker is not disturbed. The two views share a single slider, which moves to the
 * view that is shown.
 */
import {
  brightnessOf,
  displayText,
  hexText,
  hsvToRgb,
  parseHexColor,
  readColor,
  rgbToHue,
  saturationOf,
} from './color-math';
import { element, onPress, panel, setPixels, setVisible } from './elements';
import { TextBox, type Field } from './fields';
import { Label } from './labels';
import { PopupPanel } from './popup';
import type { Scope } from './scope';
import { TransparencySlider } from './slider';

const GREYS = [0x000000, 0x2a2a2a, 0x545454, 0x7e7e7e, 0xa8a8a8, 0xd2d2d2, 0xfcfcfc];
const HUES = [0xf66c59, 0xfb7c19, 0xffac21, 0x61ac6b, 0x37afa9, 0x35addc, 0x0f8ac8];
const SHADES = [
  [0xffa9aa, 0xffbd85, 0xfdd393, 0xbff1c5, 0x9be6d3, 0x89d8f7, 0x86d2fb],
  [0xff7777, 0xfea04f, 0xfdbe5c, 0x9be6a6, 0x69e0c4, 0x3bc3f7, 0x14a9f8],
  [0xf45958, 0xff842e, 0xffab24, 0x79d585, 0x33cda7, 0x36afdc, 0x0f86c4],
  [0xc14747, 0xdb7027, 0xd28d1e, 0x5ca266, 0x27997e, 0x2886aa, 0x0a6291],
  // the same brown twice is meant
  [0x8c3636, 0xa7561b, 0xa7561b, 0xa06b16, 0x416f48, 0x1b5e76, 0x08445e],
];

/** Of the square of saturation and brightness; the bar of hues is as wide. */
const WIDTH = 192;
const HEIGHT = 136;

const style = (name: string) => `omx-widgets-colorPicker${name}`;
// the style classes say "Palete"
const divider = () => panel(style('PaleteDivider'));

/** A swatch that opens a palette and an editor of colours. Its changes carry the colour without its opacity. */
export class ColorPicker implements Field<string> {
  private readonly swatch = panel(style('Area'));
  private readonly picker = panel(`${style('')} omx-minimized`, this.swatch);
  readonly input = panel('t3-colorPickerWrapper', this.picker);
  readonly element = panel('colorPickerWrapperBox', this.input);
  onChange: Field<string>['onChange'] = null;

  private color = 0;
  /** In per cent, for a colour that came with one. The slider can't stand at every value, so it is not asked. */
  private opacity: number | null = null;

  /**
   * Keyed by colour, so a colour that stands twice in the palette is entered once, with its later
   * cell, and just that cell gets marked.
   */
  private readonly cells = new Map<number, HTMLElement>();
  private readonly box: TextBox;
  private readonly slider: TransparencySlider;
  private readonly point = element('i', style('GradientPoint'));
  private readonly pureHue = panel(style('GradientBackground'));
  private readonly square = panel(style('GradientOverlay'), this.point);
  private readonly hueMarkers = ['Top', 'Bottom'].map((end) => element('i', style(`GradientHue${end}Point`)));
  private readonly palette = { view: panel(style('Palete')), slot: panel(style('AlphaSlider')) };
  private readonly custom = { view: panel(style('CustomColors')), slot: panel(style('AlphaSlider')) };
  private readonly views = panel(`${style('Custom')} omx-minimized`, this.palette.view, this.custom.view);
  private popup: PopupPanel | null = null;

  /**
   * The box and the slider have to exist before the views are built around them. The first
   * setColor comes last, because it looks into the cells to choose a view; onChange is still null
   * then, so nobody is told.
   */
  constructor(private readonly scope: Scope) {
    this.box = new TextBox(scope);
    this.slider = new TransparencySlider(scope);
    this.buildPalette();
    this.buildEditor();
    onPress(this.input, 'button', () => this.showPopup());
    this.setColor('#000000');
  }

  getValue(): string {
    return hexText(this.color);
  }

  getDisplayColor(): string {
    return displayText({ color: this.color, opacity: this.opacity });
  }

  /**
   * Calls onChange as well, by way of take, even if the colour is the one already shown. Throws
   * what readColor throws, before anything has changed.
   */
  setColor(text: string): void {
    const { color, opacity } = readColor(text);
    // The handler is off while the slider is set, so that nothing the slider reports can replace
    // the opacity that was written.
    this.slider.onChange = null;
    this.slider.setValue(opacity ?? 100);
    this.slider.onChange = (position) => {
      this.opacity = position;
      this.take(this.color);
    };
    // Has to be set before take, which paints the swatch with it.
    this.opacity = opacity;
    // A colour written without opacity hides the slider, so the opacity stays null until another
    // text is set.
    for (const { slot } of [this.palette, this.custom]) setVisible(slot, opacity !== null);
    this.take(color);
    this.showEverywhere();
    // A colour that the palette lacks can be seen only in the editor, so that view is opened for
    // it.
    this.showView(this.cells.has(color) ? this.palette : this.custom);
  }

  private showPopup(): void {
    this.popup?.hide();
    // Each opening makes a new pop-up, but the views are the same elements moved into it, so they
    // keep their state between openings.
    this.popup = new PopupPanel('', this.input);
    this.popup.setWidget(this.views);
    this.popup.showRelativeTo(this.picker);
    this.popup.element.focus({ preventScroll: true });
  }

  private buildPalette(): void {
    const line = (colors: number[]) => panel(style('PaleteLine'), ...colors.map((color) => this.cell(color)));
    const { view, slot } = this.palette;
    view.append(
      line(GREYS),
      divider(),
      line(HUES),
      divider(),
      panel('', ...SHADES.map(line)),
      slot,
      divider(),
    );
    view.append(this.viewButton('CustomButton', 'Ter.ColorPicker.CustomColor', this.custom));
  }

  private cell(color: number): HTMLElement {
    const cell = panel(`${style('PaleteLineElement')} color_${color}`);
    cell.style.background = hexText(color);
    // A click on the colour already chosen changes nothing and tells nobody.
    cell.addEventListener('click', () => this.pick(color) && this.showEverywhere());
    this.cells.set(color, cell);
    return cell;
  }

  private buildEditor(): void {
    const { box, square } = this;
    // Runs for both keyup and change; the second call finds the same colour and stops. The box
    // itself is not rewritten, or a typed abc would turn into #aabbcc under the user's hands.
    const readBox = () => {
      if (!this.pick(parseHexColor(box.input.value))) return;
      this.showInGradient();
      this.showHue();
    };
    box.element.className = style('CustomColorBox');
    box.onChange = readBox;
    box.input.addEventListener('keyup', readBox);
    square.addEventListener('click', (event) => this.pickInSquare(event));
    const hues = panel(style('GradientHue'), ...this.hueMarkers);
    hues.addEventListener('click', (event) => this.pickHue(event));

    const { view, slot } = this.custom;
    view.append(box.element, panel(style('GradientArea'), this.pureHue, square), hues, slot, divider());
    view.append(this.viewButton('PaleteButton', 'Ter.ColorPicker.Palette', this.palette));
  }

  private viewButton(name: string, key: string, leadsTo: typeof this.palette): HTMLElement {
    const button = new Label(this.scope, `${style(name)} secondary`).setKey(key).element;
    onPress(button, 'button', () => {
      this.showView(leadsTo);
      // The pressed button vanishes with its view, so the focus is handed back to the pop-up.
      this.popup?.element.focus({ preventScroll: true });
    });
    return button;
  }

  private pickInSquare({ clientX, clientY }: MouseEvent): void {
    const { left, top } = this.square.getBoundingClientRect();
    const [x, y] = [clientX - Math.floor(left), clientY - Math.floor(top)];
    if (x < 0 || x > WIDTH || y < 0 || y > HEIGHT) return;
    // The point goes where the click was. Computed back from the rounded colour it could land
    // slightly beside it.
    this.placePoint(x, y);
    // Saturation grows to the right and brightness upwards: a click at 96, 34 means 50 and 75 per
    // cent. The hue is that of the present colour, 0 if it is a grey.
    const color = hsvToRgb(rgbToHue(this.color), (x / WIDTH) * 100, ((HEIGHT - y) / HEIGHT) * 100);
    if (this.pick(color)) this.showInBox();
  }

  private pickHue({ clientX }: MouseEvent): void {
    // Measured from the square's left edge, which serves for the bar too; 96 pixels from it are
    // 180 degrees.
    const x = clientX - Math.floor(this.square.getBoundingClientRect().left);
    const hue = (x / WIDTH) * 360;
    // Comes before the pick because a grey stays the same colour at any hue: pick then returns
    // false, yet the markers have moved.
    this.showHue(hue);
    if (!this.pick(hsvToRgb(hue, saturationOf(this.color), brightnessOf(this.color)))) return;
    this.showInBox();
    this.showInGradient();
  }

  /** Whether it is another colour. */
  private pick(color: number): boolean {
    const isNew = color !== this.color;
    if (isNew) this.take(color);
    return isNew;
  }

  /**
   * The old cell is unmarked while this.color still names it. onChange comes last, so a handler
   * that asks for the value gets the new one.
   */
  private take(color: number): void {
    this.cells.get(this.color)?.classList.remove('omx-selected');
    this.cells.get(color)?.classList.add('omx-selected');
    this.color = color;
    this.slider.setColor(this.getValue());
    this.swatch.style.background = this.getDisplayColor();
    this.onChange?.(this.getValue());
  }

  private showView(shown: typeof this.palette): void {
    // An element has one parent, so appending the slider here takes it out of the other view.
    shown.slot.append(this.slider.element);
    for (const { view } of [this.palette, this.custom]) setVisible(view, view === shown.view);
  }

  private showEverywhere(): void {
    this.showInBox();
    this.showInGradient();
    this.showHue();
  }

  private showInBox(): void {
    this.box.input.value = this.getValue();
  }

  private showInGradient(): void {
    const { color } = this;
    // The square's ground is the hue at full strength; the point on it shows how far the colour is
    // from that.
    this.pureHue.style.background = hexText(hsvToRgb(rgbToHue(color), 100, 100));
    // The reverse of pickInSquare: 75 per cent of brightness puts the point 136 - 102 = 34 pixels
    // down.
    this.placePoint((saturationOf(color) / 100) * WIDTH, HEIGHT - (brightnessOf(color) / 100) * HEIGHT);
  }

  private placePoint(x: number, y: number): void {
    setPixels(this.point, { left: x - 5, top: y - 5 });
  }

  private showHue(hue = rgbToHue(this.color)): void {
    for (const marker of this.hueMarkers) setPixels(marker, { left: (hue / 360) * WIDTH - 2 });
  }
}
