/*
 * Chooses the layer that draws prices in a given type and returns it with its legend name and
 * color. Each type has its own group under `path`: `l` for candles and Heikin Ashi, `n` for the
 * line, `o` for the area and `m` for bars. The helpers collect what the layers share, and line and
 * area layers get a series name and value colors on top. Main and additional instruments go the
 * same way; the symbol tells them apart.
 */
import { ChartMode, ChartType } from '../enums';
import { AreaLayer } from '../layers/area-layer';
import { BarHLOCLayer } from '../layers/bar-hloc-layer';
import { CandleStickLayer } from '../layers/candle-stick-layer';
import { directionColors } from '../layers/direction-color';
import { HeikinLayer } from '../layers/heikin-layer';
import type { HoveredObject } from '../layers/hovered-object';
import { ChartPropertiesTab } from '../layers/hovered-object';
import type { DataLayer } from '../layers/layer';
import { LineLayer } from '../layers/line-layer';
import { lineStyleAt } from '../layers/line-style';
import type { XYChart } from '../panes/xy-chart';
import { applyToLabel } from '../settings/apply-to';

interface Series {
  readonly type: ChartType;
  /** Path of the settings that have a group for each type of chart. */
  readonly path: string;
  /** An additional instrument's; its series bear the symbol in their names. */
  readonly symbol?: string;
  readonly side?: number;
}

/** The layer that draws prices in one of the chart's types, and how the legend calls it. */
export function seriesLayer(
  pane: XYChart,
  { type, path, symbol, side = 0 }: Series,
): { layer: DataLayer; name: string; color: string } {
  const { settings, store, chart } = pane;
  // An additional instrument is named by its symbol alone, so the tab matters only for the main
  // series.
  const hovered = (mainSeries: ChartPropertiesTab): HoveredObject =>
    symbol ? { additionalSymbol: symbol } : { mainSeries };
  const options = (tab: ChartPropertiesTab) => ({
    pane,
    store,
    side,
    path,
    hovered: hovered(tab),
    ...(symbol && { symbol }),
  });
  // The symbol is appended to keep series of several instruments apart: `close` with the symbol
  // `ABC` gives `closeABC`. The mode is read inside a function, so a later change of it counts
  // without a new layer.
  const line = (tab: ChartPropertiesTab, applyTo: string) => ({
    ...options(tab),
    series: `${applyTo}${symbol ?? ''}`,
    valueColor: directionColors(() => chart.mode === ChartMode.CHART_MODE_CROSSHAIR),
  });
  const nameOf = (group: string) => settings.getString(`${path}.${group}.p`) ?? '';

  switch (type) {
    case ChartType.CHART_TYPE_CANDLES:
    case ChartType.CHART_TYPE_HEIKIN_ASHI: {
      const Layer = type === ChartType.CHART_TYPE_CANDLES ? CandleStickLayer : HeikinLayer;
      return {
        layer: new Layer(options(ChartPropertiesTab.Candles), `${path}.l`),
        name: nameOf('l'),
        color: settings.getSettingColor('g.l.l1'),
      };
    }
    case ChartType.CHART_TYPE_LINE: {
      // Read once, here: the series and the legend name both come from this value and so agree
      // until the next call.
      const applyTo = settings.getApplyTo(`${path}.n.p1`);
      return {
        layer: new LineLayer(line(ChartPropertiesTab.Line, applyTo), lineStyleAt(settings, `${path}.n`)),
        name: applyToLabel(applyTo),
        color: settings.getSettingColor(`${path}.n.i1`),
      };
    }
    case ChartType.CHART_TYPE_AREA: {
      const applyTo = settings.getApplyTo(`${path}.o.p1`);
      // `r1` is the line's color, which the legend shows too. The fill color `q1` goes in as a
      // function and is looked up whenever the layer asks for it.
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
    // Takes HLOC bars and also any type without a case above, so that there is a layer for every
    // value.
    default:
      return {
        layer: new BarHLOCLayer(options(ChartPropertiesTab.Bar), `${path}.m`),
        name: nameOf('m'),
        color: settings.getSettingColor(`${path}.m.i1`),
      };
  }
}
