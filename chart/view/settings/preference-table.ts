import { element } from '../kit/elements';

const COLUMNS = 4;

export interface GridItem {
  readonly label: Node | string | null;
  readonly labelClasses?: string;
  readonly control: HTMLElement | null;
  /** Of the control; a label takes one more. */
  readonly columns: number;
  readonly rows: number;
}

/** The grid of a section. */
export class PreferenceTable {
  readonly element: HTMLTableElement;

  constructor(classes = '') {
    this.element = element('table', `omx-charts-preferenceTable ${classes}`);
  }

  /** Makes it, and the rows and cells before it, when it is not there. */
  cell(row: number, index: number): HTMLTableCellElement {
    const { rows } = this.element;
    while (rows.length <= row) this.element.insertRow();
    const { cells } = rows[row];
    while (cells.length <= index) rows[row].insertCell();
    return cells[index];
  }

  setLabel(row: number, index: number, label: Node | string, rowSpan = 1, classes = ''): void {
    const className = `omx-charts-controlGroup ${classes}`;
    Object.assign(this.cell(row, index), { className, rowSpan }).append(label);
  }

  /** Fills row after row; what doesn't fit into the rest of one begins the next. */
  layoutGroup(items: readonly GridItem[]): void {
    let [row, column] = [this.element.rows.length, 0];
    for (const { label, labelClasses, control, columns, rows } of items) {
      const overflows = rows === 1 && column + columns + (label === null ? 0 : 1) > COLUMNS;
      if (overflows && column < COLUMNS && row > 0) this.fillRow(row, column);
      if (overflows || (rows > 1 && column > 0)) [row, column] = [row + 1, 0];
      if (label !== null) this.setLabel(row, column++, label, rows, labelClasses);
      if (control) {
        Object.assign(this.cell(row, column), { rowSpan: rows, colSpan: columns }).append(control);
        column += columns;
      }
      row += rows - 1;
    }
  }

  private fillRow(row: number, column: number): void {
    const taken = this.element.rows[row]?.cells[column]?.colSpan ?? 0;
    this.cell(row, column).colSpan = taken + COLUMNS - column;
  }
}
