/*
 * Makes plans for layers, so that an indicator can be described before its data source exists.
 * Each function keeps series names, styles and colours in a closure; the factory later calls
 * `make` with the pane, the source and the path, and gets the real layer. The series names must
 * match those that the indicator's calculation or levels provide.
 */
import { ChartDash, dashForIndex } from '../../ground/draw/dash';
import type { HLOCDataSource } from '../../model/data/price-store';
import { ArrowsLayer } from '../layers/arrows-layer';
import { BarLayer, BarTrendLayer } from '../layers/bar-layer';
import type { LayerOptions } from '../layers/base-box-layer';
import { DOTLayer } from '../layers/dot-layer';
import { InterLineLayer, type Fill } from '../layers/inter-line-layer';
import {
  InterLineOverlappingColorLayer,
  type OverlappingLine,
} from '../layers/inter-line-overlapping-color-layer';
import type { DataLayer } from '../layers/layer';
import { LineLayer } from '../layers/line-layer';
import type { LineStyle } from '../layers/line-style';

export const DASHED = dashForIndex(ChartDash.CHART_DASH_2);

/**
 * The series is left out because a plan names it itself.
 */
type Options = Omit<LayerOptions, 'series'>;

/** A layer that an indicator will have. */
export interface LayerPlan {
  make(options: Options, prices: HLOCDataSource): DataLayer;
  /** Of its values in the legend, which has none of a layer without. */
  readonly color?: string;
}

export const line = (series: string, style: LineStyle): LayerPlan => ({
  make: (options) => new LineLayer({ ...options, series }, () => style),
  color: style.color,
});

/** A line that only guides the eye. */
export const level = (series: string, style: LineStyle): LayerPlan => ({
  make: line(series, style).make,
});

/**
 * BarLayer takes the negative colour first, the reverse of the order here. With a single colour
 * given, both signs share it.
 */
export const bars = (series: string, positive: string, negative = positive): LayerPlan => ({
  make: (options) => new BarLayer({ ...options, series }, negative, positive),
  color: negative,
});

/**
 * Names no series. AO and AC, which use it, both calculate theirs as indData.
 */
export const trendBars = (width: number, rising: string, falling: string): LayerPlan => ({
  make: (options) => new BarTrendLayer(options, width, rising, falling),
  color: rising,
});

export const band = (first: string, second: string, outline: LineStyle, fill: Fill): LayerPlan => ({
  make: (options) => new InterLineLayer({ ...options, series: first }, second, outline, fill),
  color: fill.color,
});

/** Two lines by the names of their series. */
export const crossing = (
  first: string,
  firstLine: OverlappingLine,
  second: string,
  secondLine: OverlappingLine,
): LayerPlan => ({
  make: (options) =>
    new InterLineOverlappingColorLayer({ ...options, series: first }, second, firstLine, secondLine),
  color: firstLine.color,
});

/**
 * The closes come from the prices, the second argument of `make`, and not from the store in the
 * options.
 */
export const dots = (series: string, below: string, other: string): LayerPlan => ({
  make: (options, { closeData }) => new DOTLayer({ ...options, series }, closeData, below, other),
  color: below,
});

export const arrows = (up: string, upColor: string, down: string, downColor: string): LayerPlan => ({
  make: (options) => new ArrowsLayer({ ...options, series: up }, down, upColor, downColor),
  color: upColor,
});
