/*
 * Builds the tab in which the anchors of a drawing are moved by numbers. `rowsOf` makes a pair of
 * spinners for an anchor, and the loop puts them into the table and ties each to its coordinate. A
 * changed value goes through `coordinate.set`, whose result is reported to `onMoved`, and then the
 * fields are filled again from the coordinates.
 */
import { INT_MAX } from '../kit/number-texts';
import { Label } from '../kit/labels';
import type { Scope } from '../kit/scope';
import { IntegerSpinner, type SpinnerBase } from '../kit/spinners';
import { PriceSpinner, TimeSpinner } from './anchor-spinners';
import type { PreferenceDialog } from './preference-dialog';
import { PreferenceTable } from './preference-table';
import type { Coordinate, EditedAnchor } from './subjects';

type Row = readonly [labelKey: string, coordinate: Coordinate, spinner: SpinnerBase];

/** Two rows for each anchor of a drawing. */
export function addAnchorTab(
  dialog: PreferenceDialog,
  anchors: readonly EditedAnchor[],
  onMoved: (key: string, stored: number) => void,
): void {
  if (!anchors.length) return;
  const table = new PreferenceTable('omx-charts-anchors');
  const rows = anchors.flatMap((anchor) => rowsOf(anchor, dialog));
  rows.forEach(([labelKey, coordinate, spinner], row) => {
    // The number of an anchor spans both its rows, so the first row has label and spinner in
    // columns 1 and 2, the second in 0 and 1. Row 2 begins anchor 2 / 2 + 1 = 2.
    const isFirst = row % 2 === 0;
    if (isFirst) {
      const number = String(row / 2 + 1);
      table.setLabel(row, 0, new Label(dialog, '', 'span').setKey('anchor', number).element, 2);
      table.cell(row, 0).append(` ${number}`);
    }
    const label = new Label(dialog).setKey(labelKey);
    table.setLabel(row, Number(isFirst), label.element);
    table.cell(row, Number(isFirst) + 1).append(spinner.element);
    // Copies the label's text, so the label needs its key before this.
    spinner.input.setAttribute('aria-label', label.element.textContent);
    spinner.setValue(coordinate.get());
    // Listens only after the first value is in, so that filling the field doesn't move the anchor.
    spinner.onChange = (value) => {
      onMoved(coordinate.key, coordinate.set(value));
      // the corner of a text stands on a whole pixel, which can be more than a step of the price: showing the price that
      // it has now would take the step back
      const shown = rows.filter(([, , other]) => other !== spinner || !(other instanceof PriceSpinner));
      // All other fields are read anew, since moving one coordinate may change them as well.
      for (const [, { get }, other] of shown) other.setValue(get());
    };
  });
  const link = dialog.addTab(table, 'omx-charts-anchorsTab').setKey('anchors');
  link.element.classList.add('omx-charts-anchorsLink');
}

/**
 * Anchors with an `x` are placed by whole numbers, the others by time and price. `addAnchorTab`
 * counts on exactly two rows from either branch.
 */
function rowsOf(anchor: EditedAnchor, scope: Scope): Row[] {
  if ('x' in anchor) {
    return [
      ['anchorX', anchor.x, new IntegerSpinner(scope)],
      ['anchorY', anchor.y, new IntegerSpinner(scope)],
    ];
  }
  const time = new TimeSpinner(scope, anchor.timeText, anchor.neighbour);
  time.setMaximum(INT_MAX);
  const price = new PriceSpinner(scope);
  if (!anchor.mayBeNegative) price.setMinimum(0);
  price.setDecimals(anchor.digits);
  // One step changes the last digit shown: 5 digits give 0.00001.
  price.setStep(10 ** -anchor.digits);
  return [
    ['anchorTime', anchor.time, time],
    ['anchorPrice', anchor.price, price],
  ];
}
