/*
 * Pins down the arithmetic behind the kit's controls with tables of inputs and expected results:
 * colours, slider steps, places of pop-ups, wheel steps and long numbers. The rows hold the edge
 * cases, so a change of rounding or clamping shows up here first.
 */
import { brightnessOf, displayText, hsvToRgb, readColor, rgbToHue, saturationOf } from './color-math';
import { decimalText } from './number-texts';
import { keptInside, placedAgainst } from './placing';
import { positionOfOffset, positionOfValue, valueAt } from './slider-steps';
import { wheelStep } from './wheel';

describe('colours', () => {
  // Spaces are trimmed only at the ends, so 'rgb(1, 2, 3)' matches no pattern and ends as black in
  // parseHexColor.
  it.each([
    [' #2974CC ', '#2974cc'],
    ['rgba(103,160,190,0.4)', 'rgba(103,160,190,0.4)'],
    ['rgba(1,2,3,.07)', 'rgba(1,2,3,0.07)'],
    ['rgba(1,2,3,5)', 'rgba(1,2,3,1)'],
    ['rgb(0,0,255)', '#0000ff'],
    ['abc', '#aabbcc'],
    ['ab', '#ab0000'],
    ['red', '#000000'],
    ['ffffffff', '#000000'],
    ['rgb(1, 2, 3)', '#000000'],
  ])('shows %s as %s', (text, shown) => expect(displayText(readColor(text))).toBe(shown));

  it('refuses an opacity that is no number', () => {
    expect(() => readColor('rgba(1,2,3,.)')).toThrow('Wrong color: .)');
  });

  // After the two greys, the colours fall into the six sectors of hsvToRgb in turn, from about 7
  // degrees for 0xf66c59 to 324 for 0xc02080.
  it.each([0, 0x7e7e7e, 0xf66c59, 0xa0c020, 0x61ac6b, 0x0f8ac8, 0x8020c0, 0xc02080])(
    'finds %i again by hue, saturation and brightness',
    (color) => expect(hsvToRgb(rgbToHue(color), saturationOf(color), brightnessOf(color))).toBe(color),
  );

  it('takes hue 360 for black', () => expect(hsvToRgb(360, 100, 100)).toBe(0));
});

describe('a slider', () => {
  it.each([
    [-5, 0, 0],
    [50, 50, 50],
    [51, 50, 50],
    [70, 68, 67],
    [100, 98, 97],
  ])('set to %i stands at %i and answers %i', (value, position, answer) => {
    expect([positionOfValue(value), valueAt(position)]).toEqual([position, answer]);
  });

  it.each([
    [150, 200, 74],
    [198, 200, 98],
    [260, 200, 100],
    [10, 0, 0],
  ])('dragged to %i of %i px stands at %i', (offset, width, position) => {
    expect(positionOfOffset(offset, width)).toBe(position);
  });
});

describe('a pop-up', () => {
  const room = { left: 100, top: 1000, width: 400, height: 600 };

  // The room ends at 500 and 1600, and 5 pixels stay free: 400 becomes 500 - 5 - 200 = 295. Where
  // the width can't fit, the right margin wins, at -5.
  it.each([
    [96, 1300, 200, { left: 105, top: 1300 }],
    [400, 1590, 200, { left: 295, top: 1495 }],
    [105, 0, 500, { left: -5, top: 1005 }],
  ])('at %i, %i and %i wide is kept inside the window', (left, top, width, place) => {
    expect(keptInside(room, { left, top, width, height: 100 })).toEqual(place);
  });

  // Below is the first choice. The second row goes above, 1500 - 300, with the right edges in
  // line, 400 + 50 - 200; the third fits on neither side and stays below.
  it.each([
    [110, 1100, 300, { left: 110, top: 1140 }],
    [400, 1500, 300, { left: 250, top: 1200 }],
    [110, 1300, 400, { left: 110, top: 1340 }],
  ])('for a swatch at %i, %i goes where there is room for %i', (left, top, height, place) => {
    expect(placedAgainst(room, { left, top, width: 50, height: 40 }, { width: 200, height })).toEqual(place);
  });
});

it.each([
  [{ wheelDelta: 120 }, -60],
  [{ wheelDelta: -30 }, 15],
  [{ wheelDelta: -600 }, 66],
  [{ wheelDelta: 12_000 }, -120],
  [{ deltaY: 120 }, 60],
  [{ detail: 3 }, 61],
])('the wheel at %o scrolls by %i', (event, step) => {
  expect(wheelStep({ detail: 0, deltaY: 0, ...event })).toBe(step);
});

// From 1e21 on, a number's own toString and toFixed write an exponent.
it('writes a huge number without an exponent', () =>
  expect(decimalText(1e21, 2)).toBe(`1${'0'.repeat(21)}.00`));
