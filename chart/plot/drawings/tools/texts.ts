/*
 * Draws boxes of wrapped text, either tied to a place on the chart or fixed on the screen. TAText
 * takes its corners and its hit test from TARect and replaces the drawing: border, anchors, fill,
 * then the text over them. TAStaticText swaps the anchors and limits the drag, and is drawn the
 * same way.
 */
import { DrawUtils } from '../../../ground/draw/constants';
import type { Point } from '../../../ground/draw/geometry';
import { FONT_FAMILY } from '../../../ground/draw/paint';
import { TASlaveAnchor, TAStaticAnchor, type TAAnchor } from '../anchors';
import { wrapText } from '../captions';
import { boxOf } from '../figures';
import { solid, type Pen } from '../pen';
import { FailedToLoadException } from '../stored-drawing';
import { TAMode } from '../ta-mode';
import { TARect } from './shapes';

/** A box of a fixed size with a text in it, which hangs on anchor 0. */
export class TAText extends TARect {
  /** The text is typed as soon as there is a box for it. */
  override placeNextAnchor(): boolean {
    // Read before super places the anchor, so that it tells the mode on entry. Placing an anchor
    // of a finished box therefore does not open the settings again.
    const isNew = this.mode === TAMode.DRAWING;
    const isFinished = super.placeNextAnchor();
    if (isNew && isFinished) this.openSettings();
    return isFinished;
  }

  protected override createAnchor(index: number): TAAnchor {
    return index ? new TASlaveAnchor(this.pane, this.anchors[0]) : super.createAnchor(index);
  }

  protected override loadOptions(): void {
    if (!this.node.has('o4.y2')) throw new FailedToLoadException();
  }

  protected override drawObject(pen: Pen): void {
    const { corners, mode, node } = this;
    const border = solid(node.color('p4.b4'));
    if (node.flag('p4.g5')) pen.polygon(corners).stroke(border);
    else if (mode === TAMode.SELECTED || mode === TAMode.DRAWING) pen.polygon(corners).stroke(border, 0.3);
    this.drawAnchors(pen, border.color);
    pen.polygon(corners).fill(this.readFill('p4.k5', 'p4.u3', 'p4.q4'));
    this.drawTextLines(pen);
  }

  private drawTextLines(pen: Pen): void {
    const { node, style } = this;
    const { left, top, width, height } = boxOf(this.segment());
    const inset = DrawUtils.TEXT_INSET;
    const fontSize = Math.trunc(node.number('o4.a3') ?? 12);
    const fontFamily = node.text('o4.z2') || FONT_FAMILY;
    pen.font({
      fontSize,
      fontFamily,
      bold: node.flag('o4.b3'),
      italic: node.flag('o4.c3'),
      textBaseline: 'top',
    });
    // Lines below the bottom edge are cut off, not left out. The clip is not lifted here, so the
    // border and the anchors have to be drawn before the text.
    pen.canvas.clipRect(left, top, width, height);
    // Wrapping measures with the font set above, so that has to come first. Only the left inset is
    // taken off the width.
    wrapText(node.text('o4.y2'), (line) => pen.measure(line) <= width - inset).forEach((line, i) => {
      // Lines follow each other at exactly the font size: at 12, the third starts 24 below the
      // first.
      const [x, y] = [left + inset, top + inset + i * fontSize];
      pen.write(line, x, y, style.color);
      if (!node.flag('o4.d3')) return;
      const start = { x, y: y + fontSize + 1 };
      pen.line([start, { ...start, x: x + pen.measure(line) }], style);
    });
  }
}

/** The same box, fixed on the screen. */
export class TAStaticText extends TAText {
  declare readonly anchors: TAStaticAnchor[];

  /** It stops as a whole at the left and the top edge. */
  override dragBody(from: Point, to: Point): void {
    const { plotRect } = this.pane;
    // The limit comes from where the anchors were at the start of the drag. With the box 30 from
    // the plot's left edge and a press at x 200, `to.x` stops at 170; a box already past the edge
    // cannot go further out.
    const { left, top } = boxOf([this.anchors[0].start, this.anchors[1].start]);
    super.dragBody(from, {
      x: Math.max(to.x, from.x - Math.max(left - plotRect.left, 0)),
      y: Math.max(to.y, from.y - Math.max(top - plotRect.top, 0)),
    });
  }

  protected override createAnchor(): TAAnchor {
    return new TAStaticAnchor(this.pane);
  }
}
