/*
 * Pins down by example how copy trading works out its figures: chart bounds, thinned curves, the
 * share of the others, the checks of a filter's bound and the text of a figure. All but the last
 * call plain functions; that one renders the component.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { KeyValue, RatingField, RatingHeader, ValueUnit } from '@sdk/arrangement/copy-trade-sections';
import { thinned, valueBounds } from './charts/curve';
import { sharesOf } from './charts/shares';
import { boundFailure } from './rating/filter-rules';
import { FigureComponent } from './sections/figure.component';

describe('the figures of copy trading', () => {
  it.each([
    [[0], false, -1, 1],
    [[-2], false, -3, 0],
    [[1, 5], false, 0, 5.4],
    [[-5, -1], false, -5.4, 0],
    [[-2, 3], false, -2.5, 3.5],
    [[0, 2, 5], true, 0, 5],
    [[3, 3], true, 0, 4.5],
    [[-4, -4], true, -6, 0],
  ])('draws %j (top fixed: %s) from %d to %d', (values, maxFixed, min, max) => {
    // Zero stays in range. Spread values get a tenth of their span as margin: 1 to 5 spans 4, so
    // the top is 5.4. Equal values get half their size: 3 gives 4.5, even with a fixed top.
    expect(valueBounds(values, maxFixed)).toEqual({ min, max });
  });

  it('draws of many results the highs and lows that a canvas can show', () => {
    const results = [0, 5, -3, 1, 2, 2, 9, 4, 4, 4];
    const points = results.map((y, x) => ({ x, y }));
    // Ten points fall into two groups of five, and each gives its high and its low in the order of
    // the curve: 5 and -3, then 2 and 9.
    expect(thinned(points, 2).map(({ y }) => y)).toEqual([5, -3, 2, 9]);
    // Five groups of two could hold all ten points, so the very same array comes back.
    expect(thinned(points, 5)).toBe(points);
  });

  it.each([
    [[10, 10, 10, 10, 10, 10], 0],
    [[1, 30, 10, 10, 10, 10, 10, 2], 20],
    [[60, 10, 10, 10, 10, 10, 1], 0],
  ])('leaves of the shares %j %d for the others', (values, other) => {
    const entries = values.map((value) => fill(KeyValue, { key: 'A', value: createFromNumber(value, 2) }));
    // The others get what the six largest leave of 100, not their own sum: 30 and five times 10
    // leave 20, though only 1 and 2 are left out. Six entries leave 0 even if they add up to 60,
    // and so do six that exceed 100.
    expect(sharesOf(entries).other).toBe(other);
  });

  it.each([
    [{ minValue: 5 }, 0, undefined],
    [{}, NaN, 'fieldInvalid'],
    [{ maxValue: 2 }, 2.5, 'fieldInteger'],
    [{ precision: 2 }, 1.15, undefined],
    [{ precision: 2 }, 1.155, 'fieldNumeric'],
    [{ unit: ValueUnit.BoundedPercent }, -1, 'fieldNumeric'],
  ])('a field with %j answers the bound %d with %s', (field, bound, failure) => {
    // Zero passes even below the minimum. 1.15 must pass with two decimals although 1.15 * 100 is
    // slightly less than 115 in floating point.
    expect(boundFailure(fill(RatingField, field), bound)?.split('.').at(-1)).toBe(failure);
  });

  it.each([
    ['without a header', {}, '-4.20', false],
    ['with its unit and colour', { field: 'profit_percent' }, '-4.20%', true],
    ['without colour', { field: 'profit_percent', highlighted: false }, '-4.20%', false],
  ])('writes a loss %s', (_, header, text, isRed) => {
    const fixture = TestBed.createComponent(FigureComponent);
    fixture.componentRef.setInput('value', createFromNumber(-4.2, 2));
    fixture.componentRef.setInput('header', fill(RatingHeader, header));
    fixture.detectChanges();
    const figure = fixture.nativeElement as HTMLElement;
    expect([figure.textContent, figure.classList.contains('text-danger')]).toEqual([text, isRed]);
  });
});
