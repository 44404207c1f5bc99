import { TAMode } from '../drawings/ta-layer';
import type { PropertiesStore } from '../settings/properties-store';
import type { ChartView } from './view';

export interface DrawingHandle {
  getName(): string;
  isMainChart(): boolean;
  remove(): void;
}

/** The main pane's settings of drawings stand under its own key. */
const mainPane = 'u1';

/** Handles on the finished drawings of the main pane. */
export function drawingHandles(view: ChartView, settings: PropertiesStore): DrawingHandle[] {
  const finished = view.drawings.filter(({ mode }) => mode !== TAMode.DRAWING);
  return finished.map(({ id, name }) => ({
    getName: () => `{${name}}`,
    isMainChart: () => true,
    remove() {
      const drawing = view.drawings.find((other) => other.id === id);
      if (!drawing) return;
      view.removeDrawing(drawing);
      settings.removeKey(`k2.${settings.getString('b.q3') ?? ''}.${mainPane}`, id);
      settings.clearCache();
      view.invalidate();
    },
  }));
}
