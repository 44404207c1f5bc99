export interface PlacedLabel {
  readonly top: number;
  readonly width: number;
  /** Where it should begin, and after `placeLabels` where it does. */
  left: number;
}

/**
 * Moves labels sideways off those before them that they would cover. They move by whole steps, or each new digit of a
 * profit would push the neighbours about. One that finds no room between the two columns covers as little as it can.
 */
export function placeLabels(
  labels: readonly PlacedLabel[],
  { height, step, from, to }: Record<'height' | 'step' | 'from' | 'to', number>,
): void {
  labels.forEach((label, i) => {
    const near = labels.slice(0, i).filter(({ top }) => Math.abs(top - label.top) <= height);
    const coveredAt = (left: number) =>
      near
        .filter((other) => left < other.left + other.width && other.left < left + label.width)
        .reduce((most, { top }) => Math.max(most, height + 1 - Math.abs(top - label.top)), 0);
    let least = coveredAt(label.left);
    for (let left = label.left + step; least > 0 && left >= from && left + label.width <= to; left += step) {
      const covered = coveredAt(left);
      if (covered < least) [least, label.left] = [covered, left];
    }
  });
}

export interface Box {
  /** Where its middle should be. */
  readonly row: number;
  /** It is another's and stays where it is. */
  readonly fixed?: boolean;
}

/** So many heights from where it should be, a box tells more wrong than right. */
const FARTHEST = 6;

/**
 * Rows for boxes of one height so that none covers another: each moves as little as it can, within the two rows.
 * Where too many want the same place, some of them get none.
 */
export function spreadBoxes(
  boxes: readonly Box[],
  height: number,
  first: number,
  last: number,
): Map<Box, number> {
  const rows = moveApart(boxes, height, first, last);
  const far = boxes.filter((box) => {
    const row = rows.get(box) ?? NaN;
    return !box.fixed && (row > last + 0.5 || Math.abs(row - box.row) > FARTHEST * height);
  });
  if (!far.length) return rows;
  const dropped = new Set(far.filter((_, i) => i % 2 === 0));
  return spreadBoxes(
    boxes.filter((box) => !dropped.has(box)),
    height,
    first,
    last,
  );
}

function moveApart(boxes: readonly Box[], height: number, first: number, last: number): Map<Box, number> {
  // boxes that touch form a group, which stands where its members want to be on average
  const groups: { start: number; weight: number; members: Box[] }[] = [];
  [...boxes]
    .sort((a, b) => a.row - b.row)
    .forEach((box, i) => {
      let group = { start: box.row - i * height, weight: box.fixed ? 1e6 : 1, members: [box] };
      for (let above = groups.at(-1); above && above.start > group.start; above = groups.at(-1)) {
        groups.pop();
        const weight = above.weight + group.weight;
        const start = (above.start * above.weight + group.start * group.weight) / weight;
        group = { start, weight, members: [...above.members, ...group.members] };
      }
      groups.push(group);
    });

  const rows = new Map<Box, number>();
  const lowestStart = last - (boxes.length - 1) * height;
  for (const { start, members } of groups) {
    const from = Math.max(Math.min(start, lowestStart), first);
    for (const box of members) rows.set(box, from + rows.size * height);
  }
  return rows;
}
