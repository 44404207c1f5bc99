/*
 * Turns a chart type and a settings path into the layer that draws the prices, with a name and a
 * colour for the legend. A switch picks the class, and small local helpers build the options that
 * the classes share. The name, the colour and the choice of series are read once, at the call,
 * whereas line styles and the area's other colour are handed over as functions to be read later. A
 * change of type or of the series behind a line therefore needs a new call.
 */
import { ChartType } from '../../ground/enums';
import type { HLOCDataSource } from '../../model/data/price-store';
import { applyToLabel } from '../../model/settings/apply-to';
import { chartSetting } from '../../model/settings/chart-setting';
import { ChartPropertiesTab, type HoveredObject } from '../hovered-object';
import { AreaLayer } from './area-layer';
import { BarHLOCLayer } from './bar-hloc-layer';
import type { LayerPane } from './base-box-layer';
import { CandleStickLayer } from './candle-stick-layer';
import { directionColors } from './direction-color';
import { HeikinLayer } from './heikin-layer';
import type { DataLayer } from './layer';
import { LineLayer } from './line-layer';
import { lineStyleAt } from './line-style';

interface SeriesOptions {
  readonly type: ChartType;
  /** Path of the settings that have a group for each type of chart. */
  readonly path: string;
  /** An additional instrument's; its series bear the symbol in their names. */
  readonly symbol?: string;
  readonly side?: number;
  readonly hasCrosshair: () => boolean;
}

/** The layer that draws prices in one of the chart's types, and how the legend calls it. */
export function seriesLayer(
  pane: LayerPane,
  store: HLOCDataSource,
  { type, path, symbol, side = 0, hasCrosshair }: SeriesOptions,
): { layer: DataLayer; name: string; color: string } {
  const { settings } = pane;
  // An additional instrument is reported by its symbol alone, the main one by the settings tab of
  // its chart type.
  const hovered = (mainSeries: ChartPropertiesTab): HoveredObject =>
    symbol ? { additionalSymbol: symbol } : { mainSeries };
  // Without a symbol the spread adds no key at all; an empty symbol counts as none too, as it does
  // in `hovered`.
  const options = (tab: ChartPropertiesTab) => ({
    pane,
    store,
    side,
    path,
    hovered: hovered(tab),
    ...(symbol && { symbol }),
  });
  // The symbol is appended to the name of the series: `abc` and `XY` give `abcXY`, and the main
  // instrument keeps plain `abc`.
  const line = (tab: ChartPropertiesTab, applyTo: string) => ({
    ...options(tab),
    series: `${applyTo}${symbol ?? ''}`,
    valueColor: directionColors(hasCrosshair),
  });
  const nameOf = (group: string) => settings.getString(`${path}.${group}.p`) ?? '';

  switch (type) {
    case ChartType.CHART_TYPE_CANDLES:
    case ChartType.CHART_TYPE_HEIKIN_ASHI: {
      const Layer = type === ChartType.CHART_TYPE_CANDLES ? CandleStickLayer : HeikinLayer;
      return {
        layer: new Layer(options(ChartPropertiesTab.Candles), `${path}.l`),
        name: nameOf('l'),
        color: settings.getSettingColor(chartSetting.risingCandle),
      };
    }
    case ChartType.CHART_TYPE_LINE: {
      const applyTo = settings.getApplyTo(`${path}.n.p1`);
      return {
        layer: new LineLayer(line(ChartPropertiesTab.Line, applyTo), lineStyleAt(settings, `${path}.n`)),
        name: applyToLabel(applyTo),
        color: settings.getSettingColor(`${path}.n.i1`),
      };
    }
    case ChartType.CHART_TYPE_AREA: {
      const applyTo = settings.getApplyTo(`${path}.o.p1`);
      // The area's line has its colour under `r1`, so the default key of `lineStyleAt` is
      // replaced.
      return {
        layer: new AreaLayer(
          line(ChartPropertiesTab.Area, applyTo),
          lineStyleAt(settings, `${path}.o`, 'r1'),
          () => settings.getSettingColor(`${path}.o.q1`),
        ),
        name: applyToLabel(applyTo),
        color: settings.getSettingColor(`${path}.o.r1`),
      };
    }
    // Any type without a case of its own is drawn as bars.
    default:
      return {
        layer: new BarHLOCLayer(options(ChartPropertiesTab.Bar), `${path}.m`),
        name: nameOf('m'),
        color: settings.getSettingColor(`${path}.m.i1`),
      };
  }
}
