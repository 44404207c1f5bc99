import type { ScriptableContext } from 'chart.js';

/** Fades from the colour at the top of the plot to the one at its bottom. There is none before the first layout. */
export const fadingFill =
  (top: string, bottom: string) =>
  ({ chart: { ctx, chartArea } }: ScriptableContext<'line'>) => {
    if (!chartArea) return undefined;
    const gradient = ctx.createLinearGradient(0, chartArea.top, 0, chartArea.bottom);
    gradient.addColorStop(0, top);
    gradient.addColorStop(1, bottom);
    return gradient;
  };
