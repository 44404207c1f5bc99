/*
 * Makes the widget that edits one setting. `createControl` finds the maker by the number `w` of
 * the record; the maker fills a widget from `y` and the other fields, and passes what the user
 * enters to `changed`. Nothing here writes to the record itself. The stored and the told value may
 * differ: lists of constants store a place and tell a name. Spinners, texts and lists each share a
 * helper that fills the widget first and listens afterwards.
 */
import { ChartDash } from '../../ground/draw/dash';
import { APPLY_TO, MA, TimeInterval } from '../../model/settings/apply-to';
import { Control } from '../../model/settings/defaults/items';
import { escapeText, unescapeText } from '../../model/settings/escaped-text';
import type { SettingObject } from '../../model/settings/node';
import { ColorPicker } from '../kit/color-picker';
import {
  FontDropDown,
  ImageDropDown,
  LINE_DASHES,
  LineDashDropDown,
  LineWidthDropDown,
} from '../kit/drop-down';
import { CheckBox, TextArea, TextBox, type Field } from '../kit/fields';
import type { Scope } from '../kit/scope';
import { TransparencySlider } from '../kit/slider';
import { DecimalSpinner, IntegerSpinner, type SpinnerBase } from '../kit/spinners';
import { labelOf } from './labels';
import type { PreferenceValue } from './subjects';

/** One setting of a dialog. */
export interface Setting {
  readonly record: SettingObject;
  readonly path: string;
  /** "section.item": by this the controls of one dialog know each other. */
  readonly watchedKey: string;
}

/**
 * `value` is taken once, when the control is made; later values arrive only through `changed`.
 */
export interface PreferenceControl {
  readonly widget: Pick<Field<unknown>, 'element' | 'input'>;
  /** What it shows at first, for those that follow it. */
  readonly value: PreferenceValue;
}

/** `stored` goes into the record, unless it is null; `told` to the listeners. */
export type Changed = (stored: string | number | null, told: PreferenceValue) => void;

type MakeControl = (setting: Setting, changed: Changed, scope: Scope) => PreferenceControl;

/** Periods that older stored records allow less of. */
const LONG_PERIODS = ['ema.a2', 'sma.a2'];
/**
 * Replaces the maximum `c2` for the two periods above: where an old record says 500, up to 2000
 * can be entered.
 */
const LONGEST_PERIOD = 2000;

const APPLY_SELECTOR = 'omx-charts-applySelector';

/** Each widget has its value before it is listened to, so that making it changes nothing. */
const controls: Readonly<Record<Control, MakeControl>> = {
  [Control.Color]({ record }, changed, scope) {
    const widget = new ColorPicker(scope);
    widget.setColor(textOf(record, 'y') ?? '');
    widget.onChange = () => changed(widget.getDisplayColor(), widget.getDisplayColor());
    return { widget, value: widget.getDisplayColor() };
  },

  [Control.Integer](setting, changed, scope) {
    const maximum = LONG_PERIODS.includes(setting.watchedKey) ? LONGEST_PERIOD : required(setting, 'c2');
    return spinner(new IntegerSpinner(scope), setting, maximum, changed);
  },

  // The record must have the numbers `y`, `b2`, `c2`, `d2` and `e2`; if one is missing, this
  // throws.
  [Control.Decimal](setting, changed, scope) {
    const widget = new DecimalSpinner(scope);
    widget.setStep(required(setting, 'd2'));
    widget.setDecimals(required(setting, 'e2'));
    return spinner(widget, setting, required(setting, 'c2'), changed);
  },

  [Control.LineWidth]({ record, path, watchedKey }, changed) {
    // of an additional instrument it shows 1, whatever is stored, and that is meant
    const isOtherInstrument = path.startsWith('c7.g7') && watchedKey === 'n.j1';
    const shown = isOtherInstrument ? 1 : (numberOf(record, 'y') ?? 1);
    // The list knows its widths as texts, so 2 goes in as `2` and is turned back into a number for
    // the record.
    return list(new LineWidthDropDown(), String(shown), (width) => changed(Number(width), Number(width)));
  },

  // One index serves both `LINE_DASHES` and `ChartDash`, so the two must keep the same order.
  [Control.Dash]: (setting, changed) =>
    byIndex(new LineDashDropDown(), LINE_DASHES, setting, (index) => changed(index, ChartDash[index])),

  [Control.ApplyTo]: constants(
    APPLY_TO.map(({ series }) => series),
    `${APPLY_SELECTOR}-popup`,
  ),
  [Control.TimeInterval]: constants(namesOf(TimeInterval)),
  [Control.MovingAverage]: constants(namesOf(MA)),

  // The choices stand in the record itself, as `x3`. Unlike the lists of constants, this one
  // stores the option's text and not its place, so reordering `x3` does no harm to stored values.
  [Control.Options]({ record }, changed) {
    const options = Array.isArray(record['x3']) ? record['x3'].map(String) : [];
    const widget = new ImageDropDown(
      options.map((option) => [option, option, labelOf(option)]),
      APPLY_SELECTOR,
    );
    return list(widget, textOf(record, 'y'), (option) => changed(option, option));
  },

  [Control.Font]: ({ record }, changed) =>
    list(new FontDropDown(), textOf(record, 'y'), (font) => changed(font, font)),

  [Control.Flag]({ record }, changed) {
    const widget = new CheckBox();
    // A flag whose `p2` is a number other than 1 is told to the listeners but not stored: ticking
    // it calls `changed(null, true)`. Without `p2` it is stored.
    const isKept = (numberOf(record, 'p2') ?? 1) === 1;
    // Only the number 1 ticks the box; a stored `true` or a text doesn't.
    widget.input.checked = record['y'] === 1;
    widget.onChange = (checked) => changed(isKept ? Number(checked) : null, checked);
    return { widget, value: widget.input.checked };
  },

  [Control.Text]: (setting, changed, scope) => text(new TextBox(scope), setting, changed),

  [Control.Memo](setting, changed) {
    const widget = new TextArea();
    widget.element.className = 'omx-charts-memo';
    return text(widget, setting, changed);
  },

  // The record holds a fraction and the slider whole percents: 0.35 shows as 35, and 35 is stored
  // as 0.35. The returned `value` is the fraction before rounding, so 0.356 stays 0.356 although
  // the slider is set to 36.
  [Control.Transparency]({ record }, changed, scope) {
    const widget = new TransparencySlider(scope);
    const value = numberOf(record, 'y') ?? 0;
    widget.setValue(Math.round(value * 100));
    // Only the color to begin with; the `tr1` rule of the dependencies can replace it later.
    widget.setColor(textOf(record, 'k5') ?? '');
    widget.onChange = (percent) => changed(percent / 100, percent / 100);
    return { widget, value };
  },
};

/** Null for a record of no known type. Fails when a number lacks its value or its bounds. */
export function createControl(setting: Setting, changed: Changed, scope: Scope): PreferenceControl | null {
  const type: Control | null = numberOf(setting.record, 'w');
  // The test with `in` makes an unknown number end in null, where calling a missing maker would
  // throw.
  return type !== null && type in controls ? controls[type](setting, changed, scope) : null;
}

/**
 * Converts nothing: a number under this key gives null, as does a missing field.
 */
export function textOf(record: SettingObject, key: string): string | null {
  const field = record[key];
  return typeof field === 'string' ? field : null;
}

export function numberOf(record: SettingObject, key: string): number | null {
  const field = record[key];
  return typeof field === 'number' ? field : null;
}

/**
 * For fields without a sensible fallback. The error names the setting's path, and `openDialog`
 * discards the dialog and passes the error on.
 */
function required({ record, path }: Setting, key: string): number {
  const number = numberOf(record, key);
  if (number === null) throw new Error(`Setting ${path} has no number ${key}`);
  return number;
}

/**
 * Sets the bounds before the value, and returns the value as the widget holds it, not as the
 * record had it. A control with further needs, such as decimals, sets them before calling this.
 */
function spinner(
  widget: SpinnerBase,
  setting: Setting,
  maximum: number,
  changed: Changed,
): PreferenceControl {
  widget.setMinimum(required(setting, 'b2'));
  widget.setMaximum(maximum);
  widget.setValue(required(setting, 'y'));
  widget.onChange = (value) => changed(value, value);
  return { widget, value: widget.getValue() };
}

/**
 * Records hold escaped text and only the input shows it unescaped. The first value and the later
 * ones are all given in escaped form, so that listeners see one form throughout.
 */
function text(widget: TextBox | TextArea, { record }: Setting, changed: Changed): PreferenceControl {
  const value = textOf(record, 'y') ?? '';
  widget.input.value = unescapeText(value);
  widget.onChange = (typed) => changed(escapeText(typed), escapeText(typed));
  return { widget, value };
}

/**
 * With a null key nothing is selected, and the first value is then whatever the widget reports, or
 * an empty text.
 */
function list(widget: ImageDropDown, key: string | null, onChange: (key: string) => void): PreferenceControl {
  if (key !== null) widget.select(key, false);
  widget.onChange = onChange;
  return { widget, value: widget.getValue() ?? '' };
}

/** A list of which the record stores a place. */
function byIndex(
  widget: ImageDropDown,
  keys: readonly string[],
  { record }: Setting,
  onChange: (index: number) => void,
): PreferenceControl {
  // A record without a number in `y` gets the first key. A place past the end, say 7 in a list of
  // 3, selects nothing.
  return list(widget, keys[numberOf(record, 'y') ?? 0] ?? null, (key) => onChange(keys.indexOf(key)));
}

/**
 * The rows and their labels are made once, when `controls` is set up, and shared from then on;
 * only the drop-down is new for each setting. As the place in `names` is what gets stored, names
 * may be added at the end, but moving one changes the meaning of stored records.
 */
function constants(names: readonly string[], popupClasses = ''): MakeControl {
  const rows = names.map((name) => [name, 'omx-charts-apply', labelOf(name)] as const);
  return (setting, changed) =>
    byIndex(new ImageDropDown(rows, APPLY_SELECTOR, popupClasses), names, setting, (index) =>
      changed(index, names[index]),
    );
}

/**
 * An enum with numbers also maps these back to names: `{ A, B }` has the values `A`, `B`, 0 and 1,
 * of which the texts are kept. Number keys come first and in rising order, so a name's place
 * equals its number as long as the numbers run from 0 without a gap.
 */
function namesOf(enumeration: object): string[] {
  return Object.values(enumeration).filter((name) => typeof name === 'string');
}
