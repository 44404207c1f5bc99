import { timeText } from '../../ground/format/time-text';
import type { TAAnchor } from '../../plot/drawings/anchors';
import { barAtTime, timeOfBar } from '../../plot/drawings/bar-times';
import type { DrawingPane, TAObject } from '../../plot/drawings/ta-object';
import type { Coordinate, EditedAnchor } from '../settings/subjects';

/** The anchors of a drawing as its dialog shows and moves them. */
export function editedAnchors(object: TAObject, pane: DrawingPane): EditedAnchor[] {
  const visible = object.anchors.filter(({ hidden }) => !hidden);
  return visible.map((anchor) => {
    const coordinate = (
      key: Coordinate['key'],
      get: () => number,
      set: (value: number) => void,
    ): Coordinate => ({
      key,
      get,
      set(value) {
        set(value);
        object.onAnchorMoved(anchor);
        return key === 'f3' ? anchor.getStoredTime() : anchor.getStoredPrice();
      },
    });
    if (anchor.isStatic) {
      return {
        x: coordinate('f3', () => anchor.getX(), anchor.setX.bind(anchor)),
        y: coordinate('g3', () => Math.round(anchor.getY()), anchor.setY.bind(anchor)),
      };
    }
    return {
      time: coordinate(
        'f3',
        () => anchor.getTime(),
        (time) => moveToTime(anchor, pane, time),
      ),
      timeText,
      price: coordinate('g3', () => anchor.getPrice(), anchor.setPrice.bind(anchor)),
      neighbour: (time, direction) => timeOfBar(pane, barAtTime(pane, time) + direction),
      digits: pane.store.digits,
      mayBeNegative: !pane.isMain,
    };
  });
}

/**
 * A time between two bars means the later one for an anchor that goes forward, the earlier one for one that goes back. An
 * anchor on the bars that are there doesn't leave them.
 */
function moveToTime(anchor: TAAnchor, pane: DrawingPane, time: number): void {
  const before = barAtTime(pane, time);
  const bar = time > anchor.getTime() && time > timeOfBar(pane, before) ? before + 1 : before;
  const { length } = pane.store.timeStamps;
  const isThere = (bar < length || anchor.getBar() >= length) && (bar >= 0 || anchor.getBar() < 0);
  if (isThere && timeOfBar(pane, bar) > 0) anchor.setBar(bar);
}
