import { color } from '@ui/small-charts/chart-factory';
import { readCssVariable } from '@ui/small-charts/read-css-variable';

export const LINE_WIDTH = 1.5;

/** Each is read once: a read between two canvases has the browser work out the page's styles anew. */
const colors = new Map<string, string>();

export function themed(name: string, opacity: number): string {
  if (!colors.has(name)) colors.set(name, readCssVariable(window, name) ?? 'gray');
  return color(colors.get(name)!).alpha(opacity).rgbString() ?? 'gray';
}

/** Where a curve is drawn, in pixels from the canvas's top. */
interface Band {
  top: number;
  bottom: number;
  rowOf(value: number): number;
}

/** Blue above zero and red below; the fill fades towards zero. Nothing while the band has no size. */
export function curvePaint(context: CanvasRenderingContext2D, values: readonly number[], band: Band) {
  const [low, high] = [Math.min(...values), Math.max(...values)];
  const crosses = low < 0 && high > 0;
  const [top, bottom] = crosses ? [band.rowOf(high), band.rowOf(low)] : [band.top, band.bottom];
  if (!Number.isFinite(top + bottom)) return undefined;
  const zero = crosses ? high / (high - low) : Number(low >= 0);

  const gradientOf = (far: number, near: number) => {
    const gradient = context.createLinearGradient(0, top, 0, bottom);
    if (zero > 0) {
      gradient.addColorStop(0, themed('--kx-theme-blue', far));
      gradient.addColorStop(zero, themed('--kx-theme-blue', near));
    }
    if (zero < 1) {
      gradient.addColorStop(zero, themed('--kx-theme-red', near));
      gradient.addColorStop(1, themed('--kx-theme-red', far));
    }
    return gradient;
  };
  return { line: gradientOf(1, 1), fill: gradientOf(0.4, 0.1) };
}
