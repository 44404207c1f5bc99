import { px } from '../../ground/draw/constants';
import { ChartDash, dashForIndex } from '../../ground/draw/dash';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { ChartType } from '../../ground/enums';
import type { TimeAxis } from '../../model/axes/time-axis';
import type { HLOCDataSource } from '../../model/data/price-store';
import { chartSetting } from '../../model/settings/chart-setting';
import { drawTimeLabel } from '../axes/label-boxes';
import { clearScale, type ScalePane } from '../axes/price-scale';
import { drawCrossLines } from './cross-lines';
import { drawHLOCBox } from './mobile-hloc-box';

interface CursorPane extends ScalePane {
  readonly timeAxis: TimeAxis;
  readonly store: HLOCDataSource;
}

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

  /** `icon` stands beside the price, if there is one. */
  constructor(
    protected readonly pane: CursorPane,
    private readonly icon: () => HTMLImageElement | null,
  ) {}

  draw(canvas: DrawingCanvas): void {
    if (!this.shown || this.isCovered) return;
    const { pane, cursorX, cursorY } = this;
    const { settings, timeAxis } = pane;
    const colors = {
      box: settings.getSettingColor(chartSetting.cursorBox),
      text: settings.getSettingColor(chartSetting.cursorText),
    };
    if (pane.plotRect.contains(pane.plotRect.left, cursorY)) clearScale(canvas, pane, [cursorY]);
    drawCrossLines(canvas, pane, cursorX, cursorY, {
      ...colors,
      line: settings.getSettingColor(chartSetting.cursor),
      dash: this.dash,
      bottom: canvas.height - 20,
      icon: this.icon(),
    });
    drawTimeLabel(canvas, pane, timeAxis.barUnderX(cursorX), cursorX, colors);
  }
}

/**
 * On a phone the crosshair has a dot where its lines meet, to be seen beside the finger that moves it. The box tells
 * of the bar that it stood on last.
 */
export class CursorOverlayMobile extends CursorOverlay {
  protected override readonly dash = dashForIndex(ChartDash.CHART_DASH_NO);

  constructor(
    pane: CursorPane,
    icon: () => HTMLImageElement | null,
    private readonly chartType: ChartType,
  ) {
    super(pane, icon);
  }

  override draw(canvas: DrawingCanvas): void {
    super.draw(canvas);
    if (this.shown) this.drawDot(canvas);
    drawHLOCBox(canvas, this.pane, this.pane.timeAxis.barUnderX(this.cursorX), this.chartType);
  }

  private drawDot(canvas: DrawingCanvas): void {
    canvas.beginShapes();
    canvas.setFillColor('rgba(55,127,236,0.3)');
    canvas.beginPath();
    canvas.circlePath(this.cursorX, this.cursorY, px(13));
    canvas.fill();
  }
}
