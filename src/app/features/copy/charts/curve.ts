import type { RatingChartPoint } from '@sdk/arrangement/copy-trade-sections';

const DAY = 86_400_000;

/** A time in milliseconds and its value. */
export interface Point {
  x: number;
  y: number;
}

export const pointsOf = (data: readonly RatingChartPoint[] | null | undefined): Point[] =>
  (data ?? []).map(({ time, value }) => ({ x: time ?? 0, y: value ?? 0 }));

/** What a canvas of so many columns can show of them: of each column the lowest and the highest, in their order. */
export function thinned(points: readonly Point[], columns: number): readonly Point[] {
  if (points.length <= 2 * columns) return points;
  const [from, to] = [points[0]!.x, points.at(-1)!.x];
  const columnOf = ({ x }: Point) => Math.min(Math.floor((columns * (x - from)) / (to - from)), columns - 1);
  const ends = new Map<number, { low: Point; high: Point }>();
  for (const point of points) {
    const column = columnOf(point);
    const { low, high } = ends.get(column) ?? { low: point, high: point };
    ends.set(column, { low: point.y < low.y ? point : low, high: point.y > high.y ? point : high });
  }
  const kept = new Set([...ends.values()].flatMap(({ low, high }) => [low, high]));
  return points.filter((point) => kept.has(point));
}

/** A lone point becomes a flat line from the day before to the day after. */
export const spread = (points: readonly Point[]): readonly Point[] =>
  points.length === 1 ? points.flatMap(({ x, y }) => [x - DAY, x, x + DAY].map((x) => ({ x, y }))) : points;

/** The ends of the value axis. With `maxFixed` there is no margin above the highest value. */
export function valueBounds(values: readonly number[], maxFixed = false): { min: number; max: number } {
  const low = Math.min(...values);
  const high = Math.max(...values);
  if (low === high)
    return low ? { min: Math.min(0, 1.5 * low), max: Math.max(0, 1.5 * low) } : { min: -1, max: 1 };
  const margin = 0.1 * (high - low);
  const top = high <= 0 ? 0 : high + margin;
  return { min: low >= 0 ? 0 : low - margin, max: maxFixed ? high : top };
}

/** Midnights in UTC, evenly apart and eight at most. */
export function dayTicks(from: number, to: number): number[] {
  const first = Math.ceil(from / DAY);
  const days = Math.floor(to / DAY) - first + 1;
  if (days < 1) return [from];
  const step = Math.ceil(days / 8);
  return Array.from({ length: Math.ceil(days / step) }, (_, index) => (first + index * step) * DAY);
}

export const dayText = (time: number) =>
  new Date(time).toISOString().replace(/^.*-(\d\d)-(\d\d)T.*$/, '$2/$1');
