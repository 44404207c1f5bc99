/*
 * Writes the legend of a pane as text on the canvas. `draw` checks for room, clips to the plot and
 * hands over to `drawContent`, which a subclass replaces to lay the groups out in another way. The
 * text goes through `write`, whose returned width moves the column on for the next piece. The
 * boxes share one paint; `write` sets its colour and font anew on each call, so neither carries
 * over from the last text.
 */
import { DrawUtils, px } from '../../ground/draw/constants';
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Rect } from '../../ground/draw/geometry';
import { Paint, PaintStyle } from '../../ground/draw/paint';
import { chartSetting } from '../../model/settings/chart-setting';
import type { PropertiesStore } from '../../model/settings/properties-store';
import { LegendGroup, type Legend } from './legend';

interface LegendPane {
  readonly plotRect: Rect;
  readonly settings: PropertiesStore;
}

/** Panes that end higher than this have no room for a legend. */
const LOWEST_BOTTOM = 27;

const paint = Object.assign(new Paint(), { style: PaintStyle.FILL });
const plain = { fontSize: paint.fontSize, fontFamily: paint.fontFamily };

/** Names and values of a pane's series, in one line at its top left. */
export class LegendBox {
  title = '';
  protected readonly groups: LegendGroup[] = [];

  constructor(private readonly onDrawn?: () => void) {}

  /**
   * Order matters: the one-line box writes groups from the front, while `MainLegendBox` turns the
   * list round, so a group put at the front lands in its lowest row.
   */
  addGroup(name: string, color: string, atFront = false): LegendGroup {
    const group = new LegendGroup(name, color);
    if (atFront) this.groups.unshift(group);
    else this.groups.push(group);
    return group;
  }

  draw(canvas: DrawingCanvas, pane: LegendPane): void {
    const { left, top, right, bottom } = pane.plotRect;
    const { GAP, FONT_SIZE_LEGEND } = DrawUtils;
    if (bottom < LOWEST_BOTTOM) return;
    // The shared font record was filled when the module loaded, so its size is brought up to date
    // at each draw.
    plain.fontSize = FONT_SIZE_LEGEND;
    canvas.save();
    canvas.clipRect(left + GAP, top + GAP - 1, right, bottom);
    this.drawContent(canvas, pane, pane.settings.getSettingColor(chartSetting.text));
    canvas.restore();
  }

  protected drawContent(canvas: DrawingCanvas, pane: LegendPane, textColor: string): void {
    const shown = this.groups.filter((group) => group.shown);
    if (!shown.length) return;
    const { left, top, width } = pane.plotRect;
    const { GAP, GAP_X2, LEGEND_INSET, LEGEND_TEXT_GAP } = DrawUtils;
    const baseline = baselineAt(top + GAP_X2);
    let x = left + GAP + GAP_X2;
    x += write(canvas, `${this.title}: `, x, baseline, textColor, plain);
    for (const group of shown) {
      const values = group.entries.map((entry) => entry.valueText).join(' ');
      x += LEGEND_INSET;
      x += write(canvas, values, x, baseline, group.color, plain, width) + LEGEND_TEXT_GAP;
    }
    this.onDrawn?.();
  }
}

/** The main pane's legend has a row for each series, the newest on top; the user can fold it to the first. */
export class MainLegendBox extends LegendBox {
  protected override drawContent(canvas: DrawingCanvas, pane: LegendPane, textColor: string): void {
    const { left, top, width } = pane.plotRect;
    const { GAP, GAP_X2, LEGEND_BUTTON_SIZE, PIXEL_RATIO } = DrawUtils;
    const pitch = LEGEND_BUTTON_SIZE + (PIXEL_RATIO > 1 ? 6 : 7);
    const x = left + GAP + px(58);
    // `filter` has made a new array, so `reverse` leaves `groups` in its own order.
    const rows = this.groups.filter((group) => group.shown).reverse();
    const visible = pane.settings.getSettingBoolean(chartSetting.legendIsOpen) ? rows : rows.slice(0, 1);
    visible.forEach((group, i) => {
      // The first row stands apart from the rest. With `px(5)` = 5 and a pitch of 20, the last
      // term is 1, 25 and 45 for the first three rows.
      const y = top + GAP_X2 + px(5) + (i === 0 ? 1 : px(5) + i * pitch);
      if (group.entries.length > 1) writeGroup(canvas, group, x, y, textColor, width);
      else writeSingle(canvas, group, x, y, textColor);
    });
  }
}

function baselineAt(top: number): number {
  // Doubling the rounded half makes the font size even: 13 counts as 14.
  return top + 2 * Math.round(DrawUtils.FONT_SIZE_LEGEND / 2) + DrawUtils.GAP / 2;
}

function writeSingle(
  canvas: DrawingCanvas,
  group: LegendGroup,
  x: number,
  y: number,
  textColor: string,
): void {
  // The caller passes groups that are `shown`, so there is an entry to read.
  const value = group.entries[0].valueText;
  const caption = value ? `${group.name}: ` : group.name;
  const width = write(canvas, caption, x, baselineAt(y), textColor, group);
  write(canvas, value, x + width, baselineAt(y), group.color, group);
}

function writeGroup(
  canvas: DrawingCanvas,
  group: LegendGroup,
  left: number,
  y: number,
  textColor: string,
  width: number,
): void {
  let x = left;
  if (group.name) x += write(canvas, `${group.name}: `, x, baselineAt(y), textColor, group);
  group.entries.forEach((entry, i) => {
    const text = i > 0 ? ` ${entry.valueText}` : entry.valueText;
    // Each entry gets what the earlier ones left: of 300 pixels with 120 used, 180 remain.
    x += write(canvas, text, x, baselineAt(y), entry.color, entry, width - (x - left));
  });
}

/** Writes as much of the text as `room` has place for, and answers with its width. */
function write(
  canvas: DrawingCanvas,
  text: string,
  x: number,
  baseline: number,
  color: string,
  { fontSize, fontFamily }: Pick<Legend, 'fontSize' | 'fontFamily'>,
  room = Infinity,
): number {
  Object.assign(paint, { fillColor: color, fontSize, fontFamily });
  // The font has to be applied before the text is measured.
  canvas.applyPaint(paint);
  const width = Math.trunc(canvas.measureText(text));
  const { GAP } = DrawUtils;
  if (width <= room + GAP) {
    canvas.fillText(text, x, baseline);
    return width;
  }
  // Three letters make way for the dots: with room 100, a GAP of 4 and an `O` 8 wide, 12 - 3 = 9
  // letters stay. The lower limit of 0 below keeps `slice` from counting from the end of the text.
  const letters = Math.trunc((room - GAP) / canvas.measureText('O')) - 3;
  const cut = `${text.slice(0, Math.max(letters, 0))}...`;
  canvas.fillText(cut, x, baseline);
  return canvas.measureText(cut);
}
