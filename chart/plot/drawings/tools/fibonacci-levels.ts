import { priceFormat } from '../../../ground/format/price-format';
import { FIBONACCI_LEVELS } from '../../../model/settings/fibonacci-levels';
import { FailedToLoadException } from '../stored-drawing';
import { TAObject } from '../ta-object';

const LEVEL_KEYS = FIBONACCI_LEVELS.map(({ shown, value, color }) => ({
  value: `f4.${value}`,
  visible: `f4.${shown}`,
  color: `f4.${color}`,
}));

export class RateElement {
  value = 0;
  visible = false;
  color = '';
  /** "61.80%" and "61.8". */
  percent = '';
  shortPercent = '';
  /** Some tools colour by rank: the level that was lowest at loading has the colour of the first one in the dialog. */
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
