import type { BarBlock, IChart } from '../api';
import { ChartDrawMode } from '../ground/enums';

/** A plain list of the modes that have a tool; choosing one begins to draw with it. */
export function addToolList(chart: IChart): void {
  const names = Object.keys(ChartDrawMode).filter((name) => /^CHART_DRAW_(?!SEGMENT)/.test(name));
  const list = document.body.appendChild(document.createElement('select'));
  list.ariaLabel = 'Drawing tool';
  list.style.cssText = 'position: fixed; top: 4px; right: 72px; width: 110px';
  list.append(new Option('Draw…'), ...names.map((name) => new Option(name.replace('CHART_DRAW_', ''), name)));
  list.addEventListener('change', () => {
    chart.drawTA(list.value);
    list.selectedIndex = 0;
    list.blur();
  });
}

/** For each tool its code, and across and up in tenths of its cell for each anchor. */
const SHAPES = `
  h3 12 98, a7 18 92, k3 12 54, i3 55 55, j3 55 55, l3 12 95 98, t3 13 48 51, m3 11 99, n3 52 78, o3 11 96,
  v4 15 35, d6 16 99 97, i6 53, k6 53, b7 11 98, o7 11 99, p7 12 98, h5 12 98, i5 11 59 92, j5 13 97 48,
  n5 12 93 58, p3 18, e4 18, v3 11 35 43 68 75 99, w3 19 43 66 91, b6 01 26 33 59 73 86 91`
  .split(',')
  .map((shape) => shape.trim().split(' '));

const TEXT_BOX = { width: 90, height: 36 };

/** So many stored drawings, of each tool in turn, laid out in a grid over the newest bars. */
export function seededDrawings(count: number, { time, low, high }: BarBlock, barsInView: number): object {
  const columns = Math.ceil(Math.sqrt(count));
  const rows = Math.ceil(count / columns);
  const [bottom, top] = [Math.min(...low.slice(-barsInView)), Math.max(...high.slice(-barsInView))];
  const nodes = Array.from({ length: count }, (_, i) => {
    const [code, ...places] = SHAPES[i % SHAPES.length]!;
    const e3 = places.map(([across, up]) => {
      const x = ((i % columns) + Number(across) / 10) / columns;
      const y = (rows - 1 - Math.floor(i / columns) + Number(up) / 10) / rows;
      if (code === 'e4')
        return { f3: -x * innerWidth * devicePixelRatio, g3: (y - 1) * innerHeight * devicePixelRatio };
      return { f3: time.at(Math.floor((x - 1) * barsInView))!, g3: bottom + y * (top - bottom) };
    });
    // the second corner of a text is stored in pixels
    const [{ f3, g3 }] = e3;
    if (code === 'p3') e3.push({ f3: -2 * TEXT_BOX.width - 1, g3: -2 * TEXT_BOX.height - 1 });
    if (code === 'e4') e3.push({ f3: f3 - TEXT_BOX.width, g3: g3 - TEXT_BOX.height });
    return [code + i, { w: code, e3 }];
  });
  return Object.fromEntries(nodes);
}
