import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { HoveredObject } from '../hovered-object';
import { LegendGroup } from '../legends/legend';
import type { LayerDrawingContext } from './drawing-context';
import { DataLayer, type SnappingAnchor } from './layer';

/** The lines of one indicator, with one legend group for all of them. */
export class CompositeLayer extends DataLayer {
  private readonly subLayers: DataLayer[] = [];

  /** The composite itself has to be in its pane by now, so that the line gets its place in the legend. */
  addSubLayer(layer: DataLayer, color: string): void {
    this.subLayers.push(layer);
    if (!(this.legend instanceof LegendGroup)) return;
    this.legend.visible = true;
    layer.legend = this.legend.addEntry('', color);
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    for (const layer of this.subLayers) layer.draw(canvas, context);
  }

  getAxisIndex(): number {
    return 0;
  }

  /** Without a value in the first line there is none, whatever the others have. */
  minValue(first: number, count: number): number {
    const values = this.subLayers.map((layer) => layer.minValue(first, count));
    return values.reduce((least, value) => (value < least ? value : least), values[0] ?? NaN);
  }

  maxValue(first: number, count: number): number {
    const values = this.subLayers.map((layer) => layer.maxValue(first, count));
    return values.reduce((most, value) => (value > most ? value : most), values[0] ?? NaN);
  }

  hitTest(bar: number, leftBar: number, rightBar: number, x: number, y: number): HoveredObject | null {
    for (const layer of this.subLayers) {
      const hit = layer.hitTest(bar, leftBar, rightBar, x, y);
      if (hit) return hit;
    }
    return null;
  }

  updateLegendValue(bar: number): void {
    for (const layer of this.subLayers) layer.updateLegendValue(bar);
  }

  setPlaceholderCount(count: number): void {
    for (const layer of this.subLayers) layer.setPlaceholderCount(count);
  }

  snapAnchor(anchor: SnappingAnchor): boolean {
    return this.subLayers.some((layer) => layer.snapAnchor(anchor));
  }

  recompute(): void {
    for (const layer of this.subLayers) layer.recompute();
  }
}
