/** A colour is a whole number here, 0xrrggbb. */
export interface PickedColor {
  readonly color: number;
  /** In per cent; null for a colour that was written without one. */
  readonly opacity: number | null;
}

/**
 * The opacity may be written as 1, 0.4 or .4. An empty one or a lone dot matches as well, and is
 * refused only in readColor.
 */
const RGBA = /^rgba\((\d+),(\d+),(\d+),(0?\.?\d*)\)$/;
const RGB = /^rgb\((\d+),(\d+),(\d+)\)$/;

/**
 * Expects parts from 0 to 255; a larger one would run into the bits of its neighbour.
 */
const pack = ([red, green, blue]: number[]) => (red << 16) | (green << 8) | blue;
const unpack = (color: number) => [(color >> 16) & 255, (color >> 8) & 255, color & 255];

export function readColor(written: string): PickedColor {
  const text = written.trim();
  const match = RGBA.exec(text) ?? RGB.exec(text);
  if (!match) return { color: parseHexColor(text), opacity: null };
  const color = pack(match.slice(1, 4).map(Number));
  const alpha = match.at(4);
  if (alpha === undefined) return { color, opacity: null };
  // Rounded because 100 * 0.07 is slightly more than 7 in floating point.
  const opacity = Math.round(100 * parseFloat(alpha));
  if (Number.isNaN(opacity)) throw new Error(`Wrong color: ${alpha})`);
  return { color, opacity: Math.min(opacity, 100) };
}

/** Black for whatever is no hexadecimal number of 32 bits. */
export function parseHexColor(text: string): number {
  const bare = text.replace(/^#/, '');
  // Three digits are doubled, abc to aabbcc; fewer than six are filled up with zeros, ab to
  // ab0000.
  const digits = bare.length === 3 ? bare.replace(/./g, '$&$&') : bare.padEnd(6, '0');
  // The whole text is tested first, since parseInt would stop at the first wrong character and
  // return what it had read.
  const color = /^[\da-f]+$/i.test(digits) ? parseInt(digits, 16) : 0;
  return color < 2 ** 31 ? color : 0;
}

export function hexText(color: number): string {
  return `#${color.toString(16).padStart(6, '0')}`;
}

export function displayText({ color, opacity }: PickedColor): string {
  return opacity === null ? hexText(color) : `rgba(${unpack(color).join()},${opacity / 100})`;
}

/** The hue in degrees, the others in per cent. A hue outside the circle, 360 too, gives black. */
export function hsvToRgb(hue: number, saturation: number, value: number): number {
  if (hue < 0 || hue >= 360) return 0;
  const low = ((100 - saturation) * value) / 100;
  // Hue 75 at full saturation and value: low is 0, step is 100 * 15 / 60 = 25, and sector 1 gives
  // 75, 100, 0 per cent, which is 191, 255, 0.
  const step = ((value - low) * (hue % 60)) / 60;
  const rising = low + step;
  const falling = value - step;
  const sectors = [
    [value, rising, low],
    [falling, value, low],
    [low, value, rising],
    [low, falling, value],
    [rising, low, value],
    [value, low, falling],
  ];
  return pack(sectors[Math.trunc(hue / 60)].map((part) => Math.round(part * 2.55)));
}

export function rgbToHue(color: number): number {
  const [red, green, blue] = unpack(color);
  const max = Math.max(red, green, blue);
  const spread = max - Math.min(red, green, blue);
  // A grey has no hue; 0 stands for it and avoids a division by zero.
  if (!spread) return 0;
  // Between magenta and red the angle comes out negative: 0xc02080 gives -36, and so 324.
  if (max === red) return (60 * (green - blue)) / spread + (green < blue ? 360 : 0);
  return max === green ? (60 * (blue - red)) / spread + 120 : (60 * (red - green)) / spread + 240;
}

export function saturationOf(color: number): number {
  const parts = unpack(color);
  const max = Math.max(...parts);
  // Black has a maximum of 0, which is returned before it could divide.
  return max && (1 - Math.min(...parts) / max) * 100;
}

export function brightnessOf(color: number): number {
  return (Math.max(...unpack(color)) / 255) * 100;
}
