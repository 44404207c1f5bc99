import { DrawUtils } from '../../ground/draw/constants';
import type { Point } from '../../ground/draw/geometry';
import { measure } from '../../ground/format/measure';
import type { SettingsOwner } from '../../model/settings/store-property';
import type { SnappingAnchor } from '../layers/layer';
import type { LineStyle } from '../layers/line-style';
import type { PlotChart } from '../plot-chart';
import { TAAnchor, type AnchorPane } from './anchors';
import { between, type Segment } from './figures';
import { solid, type Fill, type Pen } from './pen';
import type { LineKeys, StoredDrawing } from './stored-drawing';
import { TAMode } from './ta-mode';

/** What drawings need of the pane that they lie on. */
export interface DrawingPane extends AnchorPane {
  readonly key: string;
  readonly isMain: boolean;
  readonly digits: number;
  formatValue(value: number): string;
  snapAnchor(anchor: SnappingAnchor): boolean;
}

/** Where a drawing is, and who shows its dialog. */
export interface DrawingSite {
  readonly pane: DrawingPane;
  readonly chart: PlotChart & SettingsOwner;
  openSettings(object: TAObject): void;
}

export interface Tool {
  /** Of its template, and the `w` of every node that was made from that. */
  readonly code: string;
  readonly name: string;
  readonly type: new (site: DrawingSite, tool: Tool, node: StoredDrawing) => TAObject;
  /** How many the user places, and how many hidden ones follow from those. */
  readonly anchors: readonly [placed: number, derived?: number];
  /** Only the key of the colour where its lines are always thin and solid. */
  readonly line: LineKeys | string;
  /** The key of the flag; none for a tool that never snaps. */
  readonly snap: string | null;
}

/** An anchor of a drawing, or without one its body. */
export interface HitTestResult {
  readonly object: TAObject;
  readonly anchor: TAAnchor | null;
  readonly distance: number;
}

/** A drawing: anchors, and a node in the settings from which its looks are read at every frame. */
export abstract class TAObject {
  readonly anchors: TAAnchor[] = [];
  protected readonly pane: DrawingPane;
  protected style = solid('#000000');
  #mode = TAMode.IDLE;
  private isRetired = false;

  constructor(
    protected readonly site: DrawingSite,
    private readonly tool: Tool,
    readonly node: StoredDrawing,
  ) {
    this.pane = site.pane;
    const [placed, derived = 0] = tool.anchors;
    for (let i = 0; i < placed + derived; i++) {
      this.anchors.push(Object.assign(this.createAnchor(i), { hidden: i >= placed }));
    }
  }

  get id(): string {
    return this.node.id;
  }

  /** The tool's, such as "ta_line". */
  get name(): string {
    return this.tool.name;
  }

  // Coming and going

  /** All anchors begin on one point, and are placed one by one. */
  createAt(point: Point): void {
    for (const anchor of this.anchors) anchor.moveTo(point);
    this.prepare();
    this.#mode = TAMode.DRAWING;
    this.setAnchorsMode(TAMode.DRAWING);
  }

  /** Fails when the node is damaged. */
  load(): void {
    const places = this.node.anchorPlaces(this.tool.anchors[0], this.pane.store);
    places.forEach((place, i) => this.anchors[i].load(...place));
    this.prepare();
  }

  save(): void {
    if (!this.isRetired) {
      this.deriveAnchors();
      this.node.putAnchors(this.anchors, this.pane.store);
    }
    this.node.publish();
  }

  /** Its pane is gone. Its bars may be others by now, so its anchors must not be saved again. */
  retire(): void {
    this.isRetired = true;
  }

  // Editing

  get mode(): TAMode {
    return this.#mode;
  }

  setMode(mode: TAMode): void {
    if (mode !== this.mode) this.site.chart.picture.invalidate();
    this.#mode = mode;
    this.setAnchorsMode(mode === TAMode.IDLE ? TAMode.IDLE : TAMode.SELECTED);
  }

  setAnchorsMode(mode: TAMode): void {
    for (const anchor of this.anchors) anchor.mode = mode;
  }

  /** The anchor that the next release fixes. */
  get placingAnchor(): TAAnchor | null {
    return this.anchors.find(({ hidden, mode }) => !hidden && mode === TAMode.DRAWING) ?? null;
  }

  /** A pointer let go of the drawing. True when no anchor is left to place: it is selected and saved then. */
  placeNextAnchor(): boolean {
    const { placingAnchor } = this;
    if (placingAnchor) placingAnchor.mode = TAMode.SELECTED;
    if (this.placingAnchor) return false;
    this.setMode(TAMode.SELECTED);
    this.save();
    return true;
  }

  get snaps(): boolean {
    return this.tool.snap !== null && this.node.flag(this.tool.snap);
  }

  /** Every anchor goes the pointer's way. */
  dragBody(from: Point, to: Point): void {
    for (const anchor of this.anchors) anchor.follow(from, to);
  }

  /** By a pointer or in the dialog; others may have to follow. */
  onAnchorMoved(_anchor: TAAnchor): void {}

  /** The dialog has written the value into the node, or moved an anchor. */
  onPreferenceChanged(_path: string, key: string, value: unknown): void {
    const { environment, picture } = this.site.chart;
    environment.trackEvent('TA property changed', this.name, '', '', key, String(value ?? null));
    if (key === 'o2' && value === true) this.node.saveToolTemplate(this.tool.code);
    picture.invalidate();
    this.save();
  }

  openSettings(): void {
    this.site.openSettings(this);
  }

  // Being seen and hit

  /** False only when nothing of it can lie between the bars. */
  isVisible(_firstBar: number, _lastBar: number): boolean {
    return true;
  }

  draw(pen: Pen): void {
    this.loadStyle();
    this.deriveAnchors();
    this.drawObject(pen);
  }

  /** An anchor wins over the body, and the first of two that are equally near. */
  hitTest(point: Point, tolerance: number): HitTestResult | null {
    const reach = DrawUtils.ANCHOR_HIT_EXTRA + DrawUtils.HIT_TOLERANCE + tolerance;
    let hit: HitTestResult | null = null;
    this.deriveAnchors();
    for (const anchor of this.anchors) {
      const distance = between(point, anchor.point);
      if (anchor.hidden || !(distance <= reach)) continue;
      if (!hit || distance < hit.distance) hit = { object: this, anchor, distance };
    }
    if (hit) return hit;
    const distance = this.hitDistance(point);
    return distance <= tolerance ? { object: this, anchor: null, distance } : null;
  }

  // What a tool is made of

  protected abstract drawObject(pen: Pen): void;
  /** From the body, in pixels. */
  protected abstract hitDistance(point: Point): number;

  /** Runs before the tool's own fields are set; the anchors before this one are there. */
  protected createAnchor(_index: number): TAAnchor {
    return new TAAnchor(this.pane);
  }

  /** The anchors have their first places. Fails when the node lacks what the tool can't do without. */
  protected loadOptions(): void {}

  /** Brings those anchors up to date that follow from the others. */
  protected deriveAnchors(): void {}

  protected get points(): Point[] {
    return this.anchors.map(({ point }) => point);
  }

  /** From one anchor to another. */
  protected segment(from = 0, to = 1): Segment {
    return [this.anchors[from].point, this.anchors[to].point];
  }

  /** Whether the stretch from its leftmost anchor to its rightmost meets the bars. */
  protected spans(firstBar: number, lastBar: number): boolean {
    const { anchors } = this;
    return anchors.some((one) => one.getBar() >= firstBar) && anchors.some((one) => one.getBar() <= lastBar);
  }

  /** None while it is switched off. */
  protected readFill(shown = 'k5', color = 'u3', alpha = 'q4'): Fill | null {
    const { node } = this;
    return node.flag(shown) ? { color: node.color(color), alpha: node.number(alpha) ?? 0 } : null;
  }

  protected drawAnchors(pen: Pen, color = this.style.color): void {
    for (const anchor of this.anchors) {
      if (anchor.hidden || anchor.mode === TAMode.IDLE) continue;
      pen.ring(anchor.point, DrawUtils.ANCHOR_RADIUS, solid(color, anchor.mode === TAMode.SELECTED ? 2 : 5));
    }
  }

  /** At the second anchor, if the drawing's settings ask for it. */
  protected drawMeasureLabel(pen: Pen, from: TAAnchor, to: TAAnchor, color = this.style.color): void {
    if (!this.node.flag('l2')) return;
    const gap = DrawUtils.LABEL_MARGIN;
    const measured = (anchor: TAAnchor) => ({
      ...anchor.point,
      bar: anchor.getBar(),
      price: anchor.getPrice(),
    });
    const text = measure(measured(from), measured(to), this.pane.digits);
    pen.font({ textAlign: 'right' }).write(text, to.getX() - gap, to.getY() - gap, color);
  }

  private prepare(): void {
    this.loadStyle();
    this.loadOptions();
    this.deriveAnchors();
  }

  /** Without a usable width and dash it keeps those that it had. */
  private loadStyle(): void {
    const { node, tool } = this;
    const plain = (key: string): LineStyle => ({ ...this.style, color: node.color(key) });
    try {
      this.style = typeof tool.line === 'string' ? plain(tool.line) : node.line(tool.line);
    } catch (failure) {
      this.site.chart.environment.getLogger().debug(String(failure));
      if (typeof tool.line !== 'string') this.style = plain(tool.line[0]);
    }
  }
}
