/*
 * Checks the figures, the bounds of the chart line and the choice of widgets for a section, each
 * as a table of cases.
 */
import { fill } from '@core/codec/record';
import { decimalText } from '@core/text/number-text';
import {
  HomeSection,
  HomeSectionType,
  HomeWidgetType,
  InstrumentListBlock,
  SectionInstrument,
} from '@sdk/arrangement/home-sections';
import { getPriceChangePCTof, lineOf } from './figures';
import { widgetsOf } from './widget-table';

const { PlainList, RecentList, DividendsList } = HomeSectionType;
const { Big, Stacked, StackedMinimal, Dividends } = HomeWidgetType;

describe('the widgets of the home screen', () => {
  // A change needs both prices and a base other than zero; otherwise a dash stands in for the
  // number.
  it.each([
    [105, 100, '5.00'],
    [95, 100, '-5.00'],
    [100, 100, '0.00'],
    [100, 0, '-'],
    [100, null, '-'],
    [null, 100, '-'],
  ])('show %s against %s as %s per cent', (price, base, text) => {
    expect(decimalText(getPriceChangePCTof(price, base), 2)).toBe(text);
  });

  // The bounds leave 30% of the range below and 10% above: 10 to 12 spans 2, giving 9.4 and 12.2.
  // A flat line takes its value as the range, and a flat zero takes 1. Equal ends count as blue.
  it.each([
    [[10, 12, 11], 'blue', 9.4, 12.2],
    [[12, 11, 10], 'red', 9.4, 12.2],
    [[10, 10], 'blue', 7, 11],
    [[0], 'blue', -0.3, 0.1],
  ])('draw %j in %s from %s to %s', (values, direction, min, max) => {
    expect(lineOf(values)).toEqual({ direction, min: expect.closeTo(min), max: expect.closeTo(max) });
  });

  // The 99 stands for a widget type the table doesn't know, which must yield no widgets and not an
  // error.
  it.each([
    [PlainList, Big, 1, false],
    [PlainList, Stacked, 1, true],
    [PlainList, StackedMinimal, 1, true],
    [RecentList, Stacked, 1, false],
    [PlainList, Dividends, 0, false],
    [DividendsList, Dividends, 1, false],
    [DividendsList, Big, 0, false],
    [PlainList, 99 as HomeWidgetType, 0, false],
  ])('in a section of type %s, of kind %s, are %s, in a column: %s', (type, widgetType, count, column) => {
    const list = fill(InstrumentListBlock, { widgetType, instruments: [new SectionInstrument()] });
    const { inputs, isColumn } = widgetsOf(fill(HomeSection, { type, list }));
    expect([inputs.length, isColumn]).toEqual([count, column]);
  });
});
