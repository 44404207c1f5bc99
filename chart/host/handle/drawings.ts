import type { PropertiesStore } from '../../model/settings/properties-store';
import { TAMode } from '../../plot/drawings/ta-layer';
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
  const finished = (view.mainPane?.drawings.objects ?? []).filter(({ mode }) => mode !== TAMode.DRAWING);
  return finished.map(({ id, name }) => ({
    getName: () => `{${name}}`,
    isMainChart: () => true,
    remove() {
      // the panes may be others by now
      const layer = view.mainPane?.drawings;
      const drawing = layer?.objects.find((other) => other.id === id);
      if (!drawing) return;
      layer?.removeObject(drawing);
      settings.removeKey(`k2.${settings.getString('b.q3') ?? ''}.${mainPane}`, id);
      settings.clearCache();
      view.picture.invalidate();
    },
  }));
}
