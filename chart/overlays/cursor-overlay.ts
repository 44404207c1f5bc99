import { drawTimeLabel } from '../axes/label-boxes';
import { clearScale } from '../axes/price-scale';
import { px } from '../draw/constants';
import { ChartDash, dashForIndex } from '../draw/dash';
import type { DrawingCanvas } from '../draw/drawing-canvas';
import type { XYChart } from '../panes/xy-chart';
import { drawCrossLines } from './cross-lines';
import { drawHLOCBox } from './mobile-hloc-box';
import { orderIcon } from './order-icon';

/** The crosshair. Its column runs down through the panes below. */
export class CursorOverlay {
  shown = false;
  /** Something under the pointer has to be read without lines through it. */
  isCovered = false;
  /** Stays while the crosshair is hidden. */
  cursorX = 0;
  /** NaN while the pointer is over another pane. */
  cursorY = NaN;
  protected readonly dash = dashForIndex(ChartDash.CHART_DASH_CROSSHAIR_MOBILE);

  constructor(protected readonly pane: XYChart) {}

  draw(canvas: DrawingCanvas): void {
    if (!this.shown || this.isCovered) return;
    const { pane, cursorX, cursorY } = this;
    const { chart, settings } = pane;
    const colors = { box: settings.getSettingColor('g.j.e9'), text: settings.getSettingColor('g.j.f1') };
    if (pane.plotRect.contains(pane.plotRect.left, cursorY)) clearScale(canvas, pane, [cursorY]);
    drawCrossLines(canvas, pane, cursorX, cursorY, {
      ...colors,
      line: settings.getSettingColor('g.j.e1'),
      dash: this.dash,
      bottom: chart.canvas.height - 20,
      icon: orderIcon(chart),
    });
    drawTimeLabel(canvas, chart, chart.timeAxis.barUnderX(cursorX), cursorX, colors);
  }
}

/**
 * On a phone the crosshair has a dot where its lines meet, to be seen beside the finger that moves it. The box tells
 * of the bar that it stood on last.
 */
export class CursorOverlayMobile extends CursorOverlay {
  protected override readonly dash = dashForIndex(ChartDash.CHART_DASH_NO);

  override draw(canvas: DrawingCanvas): void {
    super.draw(canvas);
    if (this.shown) this.drawDot(canvas);
    drawHLOCBox(canvas, this.pane, this.pane.timeAxis.barUnderX(this.cursorX));
  }

  private drawDot(canvas: DrawingCanvas): void {
    canvas.beginShapes();
    canvas.setFillColor('rgba(55,127,236,0.3)');
    canvas.beginPath();
    canvas.circlePath(this.cursorX, this.cursorY, px(13));
    canvas.fill();
  }
}
