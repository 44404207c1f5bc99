import { priceFormat } from '../../../ground/format/price-format';
import { FailedToLoadException } from '../stored-drawing';
import { TAObject } from '../ta-object';

/** The settings of each level. */
const LEVEL_KEYS = [
  ['t7', 'r2', 'g4'],
  ['u7', 's2', 'h4'],
  ['v7', 't2', 'i4'],
  ['w7', 'u2', 'j4'],
  ['x7', 'v2', 'k4'],
  ['y7', 'w2', 'l4'],
  ['z7', 'w4', 'b5'],
  ['a8', 'x4', 'c5'],
  ['b8', 'y4', 'd5'],
  ['c8', 'z4', 'e5'],
  ['d8', 'a5', 'f5'],
].map(([value, visible, color]) => ({
  value: `f4.${value}`,
  visible: `f4.${visible}`,
  color: `f4.${color}`,
}));

export class RateElement {
  value = 0;
  visible = false;
  color = '';
  /** "61.80%" and "61.8". */
  percent = '';
  shortPercent = '';
  /** The key of the colour that belongs to the place which the level had in the order when the drawing was loaded. */
  positionColorKey = '';

  constructor(readonly keys: (typeof LEVEL_KEYS)[number]) {}
}

/** A drawing with eleven levels, each a ratio with a colour. */
export abstract class TAFibonacciBase extends TAObject {
  /** From the lowest value to the highest. */
  protected readonly sortedLevels = LEVEL_KEYS.map((keys) => new RateElement(keys));
  protected visibleLevels: RateElement[] = [];

  override onPreferenceChanged(path: string, key: string, value: unknown): void {
    this.loadLevels();
    super.onPreferenceChanged(path, key, value);
  }

  protected override loadOptions(): void {
    this.loadLevels();
    this.sortedLevels.forEach((level, i) => (level.positionColorKey = LEVEL_KEYS[i].color));
  }

  private loadLevels(): void {
    const { node, sortedLevels } = this;
    for (const level of sortedLevels) {
      const value = node.number(level.keys.value);
      if (value === null) throw new FailedToLoadException();
      level.value = value;
      level.visible = node.flag(level.keys.visible);
      level.color = node.color(level.keys.color);
      level.percent = `${priceFormat(2)(value * 100)}%`;
      level.shortPercent = priceFormat(3)(value * 100).replace(/\.?0+$/, '');
    }
    sortedLevels.sort((a, b) => Math.round((a.value - b.value) * 100_000));
    this.visibleLevels = sortedLevels.filter(({ visible }) => visible);
  }
}
