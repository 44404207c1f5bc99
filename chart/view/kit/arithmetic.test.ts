import { brightnessOf, displayText, hsvToRgb, readColor, rgbToHue, saturationOf } from './color-math';
import { positionOfOffset, positionOfValue, valueAt } from './slider-steps';

describe('colours', () => {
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
