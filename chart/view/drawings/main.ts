/*
 * Makes the layer of drawings for one pane and fills it with what is stored. The layer opens and
 * closes dialogs through two callbacks, which hand the chart the drawing itself as listener, along
 * with its editable anchors. The touch buttons go into the chart's own element.
 */
import { TALayer, type DrawingChart, type DrawingDialogs } from '../../plot/drawings/ta-layer';
import type { DrawingPane } from '../../plot/drawings/ta-object';
import type { PreferenceSubject } from '../settings/subjects';
import { editedAnchors } from './edited-anchors';
import { TATouchControls } from './touch-controls';

// The script of the drawing tools.

export interface ToolsChart extends DrawingChart {
  readonly element: HTMLElement;
  readonly preferences: { readonly subject: PreferenceSubject | null };
  showPreferences(subject: PreferenceSubject): void;
  closePreferences(): void;
}

/** With the drawings that are stored for the pane. */
export function createLayer(pane: DrawingPane, chart: ToolsChart): TALayer {
  const dialogs: DrawingDialogs = {
    open: (object) =>
      chart.showPreferences({
        kind: 'drawing',
        paneKey: pane.key,
        id: object.id,
        listener: object,
        anchors: editedAnchors(object, pane),
      }),
    close(object) {
      const { subject } = chart.preferences;
      // The listener must be this very object, so the dialog of another drawing or of an indicator
      // stays open.
      if (subject?.kind === 'drawing' && subject.listener === object) chart.closePreferences();
    },
  };
  const layer = new TALayer(pane, chart, new TATouchControls(chart.element), dialogs);
  layer.loadObjects();
  return layer;
}
