/**
 * Holds a colour as numbers together with the text that a canvas takes. Parsing reads the numbers
 * out of one of three notations, and the constructor writes the text anew, so spaces and capitals
 * of the source are lost.
 */
const COMPONENT = String.raw`\s*(\d+)\s*`;
const RGBA = new RegExp(String.raw`rgba\(${COMPONENT},${COMPONENT},${COMPONENT},\s*(\d*\.?\d+)\s*\)`);
const RGB = new RegExp(String.raw`rgb\(${COMPONENT},${COMPONENT},${COMPONENT}\)`);
const HEX = /#([0-9a-f]{2})([0-9a-f]{2})([0-9a-f]{2})/i;

/**
 * Keeps the low 8 bits, so 5 gives "05" and 256 wraps round to "00".
 */
const twoDigits = (component: number) => (component & 255).toString(16).padStart(2, '0');

export class Color {
  readonly alpha: number;
  /** As the canvas takes it. */
  readonly text: string;

  constructor(
    readonly red: number,
    readonly green: number,
    readonly blue: number,
    alpha?: number,
  ) {
    this.alpha = alpha ?? 1;
    // Only a given alpha leads to the rgba form: red without one is "#ff0000", with an alpha of 1
    // it is "rgba(255,0,0,1)". Both are equal, as equals compares the numbers.
    this.text =
      alpha === undefined
        ? `#${twoDigits(red)}${twoDigits(green)}${twoDigits(blue)}`
        : `rgba(${red},${green},${blue},${alpha})`;
  }

  withAlpha(alpha: number): Color {
    return new Color(this.red, this.green, this.blue, alpha);
  }

  equals(other: Color): boolean {
    return (
      this.red === other.red &&
      this.green === other.green &&
      this.blue === other.blue &&
      this.alpha === other.alpha
    );
  }

  /** Reads "rgba(r,g,b,a)", "rgb(r,g,b)" and "#rrggbb"; null for anything else. */
  static parse(text: string): Color | null {
    const rgba = RGBA.exec(text);
    if (rgba) return new Color(Number(rgba[1]), Number(rgba[2]), Number(rgba[3]), Number(rgba[4]));
    const rgb = RGB.exec(text);
    if (rgb) return new Color(Number(rgb[1]), Number(rgb[2]), Number(rgb[3]));
    const hex = HEX.exec(text);
    return hex && new Color(parseInt(hex[1], 16), parseInt(hex[2], 16), parseInt(hex[3], 16));
  }
}
