/*
 * Turns points into mouse and touch events and dispatches them on the canvas of a chart.
 */
import type { FinanceChart } from './finance-chart';

export type Point = readonly [x: number, y: number];

/** A mouse and fingers on the chart's canvas. */
export function pointers({ canvas }: FinanceChart) {
  const mouse = (type: string, [clientX, clientY]: Point, { button = 0, on = canvas as Element } = {}) =>
    on.dispatchEvent(new MouseEvent(type, { clientX, clientY, button, bubbles: true, cancelable: true }));
  // The keys of the records are the fingers' identifiers. When a finger lifts, pass those still
  // down first and the lifted one as changed.
  const touch = (type: string, targetTouches: Record<number, Point>, changed = targetTouches) => {
    const list = (fingers: Record<number, Point>) =>
      Object.entries(fingers).map(([id, [clientX, clientY]]) => ({
        identifier: Number(id),
        clientX,
        clientY,
      }));
    const lists = { touches: list(targetTouches), targetTouches: list(targetTouches) };
    const event = new Event(type, { bubbles: true, cancelable: true });
    // The lists are plain arrays attached to a general event, so they have no item method.
    canvas.dispatchEvent(Object.assign(event, lists, { changedTouches: list(changed) }));
  };
  return {
    mouse,
    touch,
    // Sends no mouseup: the button stays down until the caller releases it.
    drag(...points: Point[]) {
      mouse('mousemove', points[0]!);
      mouse('mousedown', points[0]!);
      for (const point of points.slice(1)) mouse('mousemove', point);
    },
  };
}
