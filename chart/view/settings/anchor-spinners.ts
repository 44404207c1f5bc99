/*
 * Input fields for the time and the price of a drawing's anchor. The time field leaves reading and
 * writing to a `TimeText` and stepping to a function from outside, while the price field is a
 * decimal spinner that waits for the whole text.
 */
import type { TimeText } from '../../ground/format/time-text';
import type { Scope } from '../kit/scope';
import { DecimalSpinner, SpinnerBase } from '../kit/spinners';

/** Seconds since 1970, shown in UTC and stepped by bars. */
export class TimeSpinner extends SpinnerBase {
  protected override readonly waitsForWholeText = true;

  constructor(
    scope: Scope,
    private readonly text: TimeText,
    private readonly neighbour: (seconds: number, direction: 1 | -1) => number,
  ) {
    super(scope, 'icon-plus-1');
    this.element.classList.add('omx-charts-timeSpinner');
    this.setMinimum(0);
  }

  protected format(seconds: number): string {
    return this.text.write(seconds);
  }

  protected parse(text: string): number | null {
    return this.text.read(text);
  }

  /**
   * The step has no fixed length: `neighbour` finds the next time from the current value.
   */
  protected valueAfterStep(direction: 1 | -1): number {
    return this.neighbour(this.value, direction);
  }
}

export class PriceSpinner extends DecimalSpinner {
  protected override readonly waitsForWholeText = true;

  constructor(scope: Scope) {
    super(scope);
    this.element.classList.add('omx-charts-priceSpinner');
  }
}
