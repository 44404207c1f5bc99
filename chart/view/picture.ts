import { createCanvas, DrawingCanvas } from '../draw/drawing-canvas';

/**
 * The picture on the page's canvas. What moves with the pointer lies over the rest of it, which is kept, so that a
 * moving pointer costs one copy of an image. While the content itself changes in every frame, nothing is kept.
 */
export class ChartPicture {
  private readonly canvas: DrawingCanvas;
  private kept: { element: HTMLCanvasElement; canvas: DrawingCanvas } | null = null;
  private keptIsCurrent = false;

  constructor(private readonly element: HTMLCanvasElement) {
    // each frame goes straight to the screen, which takes half of the work off the page's thread
    this.canvas = new DrawingCanvas(element, { alpha: false, desynchronized: true });
  }

  resize(width: number, height: number): void {
    this.canvas.setWidth(width);
    this.canvas.setHeight(height);
    this.release();
  }

  draw(
    contentChanged: boolean,
    drawContent: (canvas: DrawingCanvas) => void,
    drawOverlays: (canvas: DrawingCanvas) => void,
  ): void {
    if (contentChanged) {
      this.keptIsCurrent = false;
      drawContent(this.canvas);
    } else {
      this.canvas.beginShapes();
      this.canvas.getContext()?.drawImage(this.keep(drawContent), 0, 0);
    }
    drawOverlays(this.canvas);
  }

  /** Gives the memory of the kept picture back; some browsers wait long before they do. */
  release(): void {
    if (this.kept) this.kept.element.width = this.kept.element.height = 1;
    this.kept = null;
    this.keptIsCurrent = false;
  }

  private keep(drawContent: (canvas: DrawingCanvas) => void): HTMLCanvasElement {
    if (!this.kept) {
      const element = createCanvas(this.element.width, this.element.height);
      this.kept = { element, canvas: new DrawingCanvas(element) };
    }
    if (!this.keptIsCurrent) drawContent(this.kept.canvas);
    this.keptIsCurrent = true;
    return this.kept.element;
  }
}
