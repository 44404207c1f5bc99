import type { SettingObject } from '../node';

/** Which control edits a setting. */
export enum Control {
  Color,
  Integer,
  LineWidth,
  Dash,
  ApplyTo,
  Flag,
  Decimal,
  Text,
  Options,
  Memo,
  Font,
  Transparency,
  TimeInterval,
  MovingAverage,
}

export type Item = SettingObject;
export type Items = Record<string, Item>;

const item = (w: Control, x: string, y: string | number, more: SettingObject = {}): Item => ({
  w,
  x,
  y,
  ...more,
});

export const color = (y: string, x = 'color') => item(Control.Color, x, y);
export const flag = (x: string, y: 0 | 1) => item(Control.Flag, x, y);
export const width = (y = 1) => item(Control.LineWidth, 'width', y);
export const dash = (y = 0) => item(Control.Dash, 'dash', y);
/** Number of a price series: 0 close, 4 HL/2. */
export const applyTo = (y = 0) => item(Control.ApplyTo, 'apply', y);
export const text = (y = '') => item(Control.Text, 'text', y);
export const memo = (y: string) => item(Control.Memo, 'text', y);
export const font = (y: string) => item(Control.Font, 'font', y);
export const timeInterval = () => item(Control.TimeInterval, 'time_interval', 0);
export const movingAverage = () => item(Control.MovingAverage, 'ma', 0);

export const integer = (x: string, y: number, b2: number, c2: number) =>
  item(Control.Integer, x, y, { b2, c2 });
/** How many bars an indicator looks back. */
export const interval = (y: number, most: number, x = 'interval') => integer(x, y, 1, most);
export const decimal = (x: string, y: number, [b2, c2]: [number, number], d2: number, e2: number) =>
  item(Control.Decimal, x, y, { b2, c2, d2, e2 });
export const options = (x: string, y: string, x3: string[]) => item(Control.Options, x, y, { x3 });

/** A slider that shows the colour of another item of its dialog, "section/item", or always the same one. */
export const alpha = (y: number, shows: { follows: string } | { shade: string }) =>
  item(Control.Transparency, 'alpha', y, {
    c4: 3,
    ...('follows' in shows ? { t4: { [shows.follows]: 'tr1' } } : { k5: shows.shade }),
  });

/** An item that takes `columns` of the four that a dialog has. */
export const wide = (columns: number, of: Item): Item => ({ ...of, c4: columns });

/** An item that goes by the label of the one before it. */
export const unlabelled = ({ x: _label, ...rest }: Item): Item => rest;

/** One page of a dialog. It shows the `items` in their order; `unlisted` ones are only read. */
export function section(name: string, items: Items, unlisted: Items = {}): SettingObject {
  return { p: name, q: Object.keys(items), ...items, ...unlisted };
}
