/** In CSS pixels, from the document's corner. */
export interface Place {
  readonly left: number;
  readonly top: number;
}

export interface Size {
  readonly width: number;
  readonly height: number;
}

export type Box = Place & Size;

/** What a pop-up keeps from the window's edges. */
const MARGIN = 5;

export function boxOf(target: Element): Box {
  const { left, top, width, height } = target.getBoundingClientRect();
  return { left: left + window.scrollX, top: top + window.scrollY, width, height };
}

/** The part of the document that is in the window. */
export function viewport(): Box {
  const { clientWidth, clientHeight } =
    document.compatMode === 'CSS1Compat' ? document.documentElement : document.body;
  return { left: window.scrollX, top: window.scrollY, width: clientWidth, height: clientHeight };
}

export function centredIn(room: Box, { width, height }: Size): Place {
  return {
    left: Math.max(room.left + ((room.width - width) >> 1), 0),
    top: Math.max(room.top + ((room.height - height) >> 1), 0),
  };
}

export function keptInside(room: Box, box: Box): Place {
  const within = (start: number, length: number, from: number, extent: number) =>
    start < from + MARGIN ? from + MARGIN : Math.min(start, from + extent - length - MARGIN);
  return {
    left: within(box.left, box.width, room.left, room.width),
    top: within(box.top, box.height, room.top, room.height),
  };
}

/** Below the target with the left edges in line, unless there is room only on the other side. */
export function placedAgainst(room: Box, target: Box, { width, height }: Size): Place {
  const [right, bottom] = [target.left + target.width, target.top + target.height];
  const goesLeft =
    width > target.width && room.left + room.width - target.left < width && right - room.left >= width;
  const goesUp = room.top + room.height - bottom < height && target.top - room.top >= height;
  return { left: goesLeft ? right - width : target.left, top: goesUp ? target.top - height : bottom };
}
