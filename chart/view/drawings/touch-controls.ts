import { DrawUtils } from '../../ground/draw/constants';
import type { Point } from '../../ground/draw/geometry';
import type { TouchActions, TouchControls } from '../../plot/drawings/ta-layer';

/** From the finger to the top left corner of the buttons, in CSS pixels. */
const [LEFT, ABOVE, BELOW] = [17, 30, 18];
/** Their style pulls them so far up and to the left. */
const MARGIN = 3;

const BUTTONS = [
  ['edit', 'omx-charts-iconPencil', 'Edit'],
  ['remove', 'omx-charts-iconRemove', 'Remove'],
] as const;

/** A finger has neither a right button nor a Delete key. */
export class TATouchControls implements TouchControls {
  private panel: HTMLElement | null = null;
  private hiding: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly chart: HTMLElement) {}

  show(finger: Point, actions: TouchActions): void {
    this.hide();
    const { chart } = this;
    const panel = (this.panel = document.createElement('div'));
    panel.className = 'ta-touch-controls';
    panel.append(...BUTTONS.map(([action, style, label]) => this.button(style, label, actions[action])));
    chart.append(panel);
    const [x, y] = [finger.x / DrawUtils.PIXEL_RATIO, finger.y / DrawUtils.PIXEL_RATIO];
    const within = (place: number, room: number) => `${Math.max(Math.min(place, room + MARGIN), MARGIN)}px`;
    panel.style.left = within(x - LEFT, chart.clientWidth - panel.offsetWidth);
    // without room above they would cover what the finger has just let go of
    panel.style.top = within(y < ABOVE ? y + BELOW : y - ABOVE, chart.clientHeight - panel.offsetHeight);
  }

  hide(): void {
    clearTimeout(this.hiding);
    this.panel?.remove();
    this.panel = null;
  }

  hideLater(): void {
    clearTimeout(this.hiding);
    if (this.panel) this.hiding = setTimeout(() => this.hide());
  }

  contains(element: Node): boolean {
    return this.panel?.contains(element) ?? false;
  }

  private button(className: string, ariaLabel: string, act: () => void): HTMLElement {
    const button = Object.assign(document.createElement('span'), { className, role: 'button', ariaLabel });
    const press = (event: Event) => {
      event.preventDefault();
      event.stopPropagation();
      this.hideLater();
      act();
    };
    button.addEventListener('mousedown', press);
    // the mouse events that echo a tap would meet whatever lies under the button by then
    button.addEventListener('touchend', (event) => {
      const [{ clientX, clientY }] = event.changedTouches;
      if (document.elementFromPoint(clientX, clientY) === button) press(event);
    });
    return button;
  }
}
