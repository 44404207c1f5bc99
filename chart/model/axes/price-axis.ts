import { DrawUtils } from '../../ground/draw/constants';
import { Rect } from '../../ground/draw/geometry';

/** The values that a pane has in view. An additional instrument is fitted into the pane on a side of its own. */
export interface ValueRange {
  readonly maxAxisSide: number;
  visibleValues(side: number): { readonly top: number; readonly bottom: number };
}

interface Scale {
  /** The values in view. */
  max: number;
  min: number;
  /** The values at the edges of the axis. */
  top: number;
  bottom: number;
}

/** Turns values into rows and back: one linear scale for each side of a pane. Rows are device pixels. */
export class PriceAxis {
  readonly rect = new Rect();
  /** Rows that got a label, for the grid. */
  readonly tickPositions: number[] = [];
  /** Those of them whose value can be read: no box stands in its place. */
  valueRows: number[] = [];
  /** Labels are counted from 0 in both directions. */
  zeroBasedLabels = false;
  private zoom = 1;
  private autoMax = true;
  private autoMin = true;
  private readonly scales: Scale[] = [{ max: 0, min: 0, top: 0, bottom: 0 }];

  constructor(
    private readonly values: ValueRange,
    private readonly storeZoom: (zoom: number) => void,
  ) {}

  /** Not rounded; NaN for a value that is missing. */
  valueToY(value: number, side = 0): number {
    const { top, bottom } = this.scale(side);
    return this.rect.top + ((top - value) * this.rect.height) / (top - bottom);
  }

  /** On the pane's own scale. */
  yToValue(y: number): number {
    return this.scaleMax() - (y - this.rect.top) / this.pixelsPerUnit(0);
  }

  pixelsPerUnit(side: number): number {
    const { top, bottom } = this.scale(side);
    return this.rect.height / (top - bottom);
  }

  scaleMax(side = 0): number {
    return this.scale(side).top;
  }

  scaleMin(side = 0): number {
    return this.scale(side).bottom;
  }

  /**
   * Fits the scales to the values in view. With `refit`, as after each live price, they stay while the extremes
   * move by next to nothing; those of the pane's own values decide for all sides.
   */
  autoScale(refit: boolean): void {
    const values = [];
    for (let side = 0; side <= this.values.maxAxisSide; side++) values.push(this.values.visibleValues(side));
    const { max, min } = this.scale(0);
    const moved = (value: number, fitted: number) =>
      !refit || !(Math.abs(this.valueToY(value) - this.valueToY(fitted)) <= DrawUtils.GAP);
    if (this.autoMax && moved(values[0].top, max)) {
      values.forEach(({ top }, side) => (this.scale(side).max = top));
    }
    if (this.autoMin && moved(values[0].bottom, min)) {
      values.forEach(({ bottom }, side) => (this.scale(side).min = bottom));
    }
    this.updateMargins();
  }

  /** A range of values that the visible bars don't change. */
  setFixedRange(max: number): void {
    this.autoMax = false;
    this.scale(0).max = max;
    this.fixMinAtZero();
  }

  fixMinAtZero(): void {
    this.autoMin = false;
    this.scale(0).min = 0;
    this.updateMargins();
  }

  /** 1 when the values in view fill the axis, less when they take that part of it. */
  get verticalZoom(): number {
    return this.zoom;
  }

  setVerticalZoom(zoom: number): void {
    this.zoom = zoom;
    this.updateMargins();
    this.storeZoom(zoom);
  }

  /** One step against the movement: a drag upwards stretches the values. */
  stepVerticalZoom(dy: number): void {
    this.setVerticalZoom(Math.min(Math.max(this.zoom - 0.05 * Math.sign(dy), 0.01), 1));
  }

  private updateMargins(): void {
    for (const scale of this.scales) {
      const margin = ((scale.max - scale.min) / this.zoom - (scale.max - scale.min)) / 2;
      scale.top = scale.max + margin;
      scale.bottom = scale.min - margin;
    }
  }

  private scale(side: number): Scale {
    while (this.scales.length <= side) this.scales.push({ max: 0, min: 0, top: 0, bottom: 0 });
    return this.scales[side];
  }
}
