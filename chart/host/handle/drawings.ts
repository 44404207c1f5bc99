import { drawingsPath, storedDrawings } from '../../model/settings/drawing-nodes';
import type { PropertiesStore } from '../../model/settings/properties-store';
import { TAMode } from '../../plot/drawings/ta-mode';
import type { ChartView } from './view';

export interface DrawingHandle {
  getName(): string;
  isMainChart(): boolean;
  remove(): void;
}

/** The main pane's settings of drawings stand under its own key. */
const mainPane = 'u1';

/** Handles on the finished drawings of the main pane. Until the tools are there, those are its stored nodes. */
export function drawingHandles(view: ChartView, settings: PropertiesStore): DrawingHandle[] {
  const finished =
    view.mainPane?.drawings?.objects.filter(({ mode }) => mode !== TAMode.DRAWING) ??
    storedDrawings(settings, mainPane)
      .filter(([, { e3 }]) => Array.isArray(e3))
      .map(([id, { w }]) => ({ id, name: settings.getString(`k2.${String(w)}.p`) }));
  return finished.map(({ id, name }) => ({
    getName: () => `{${name}}`,
    isMainChart: () => true,
    remove() {
      // the panes may be others by now
      const layer = view.mainPane?.drawings;
      const drawing = layer?.objects.find((other) => other.id === id);
      if (drawing) layer?.removeObject(drawing, false);
      else settings.removeKey(drawingsPath(settings, mainPane), id);
    },
  }));
}
