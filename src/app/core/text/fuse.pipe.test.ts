/*
 * Checks that the filter wants every word of the query in some searched field, ignoring case and
 * outer blanks, and keeps the list's order. The 7 finds account 17, as numbers are searched as
 * text.
 */
import { TestBed } from '@angular/core/testing';
import { FusePipe } from './fuse.pipe';

it.each([
  ['gold', ['Gold rush', 'Old GOLD']],
  ['old rush', ['Gold rush']],
  ['  7 ', ['Calm']],
  ['', ['Gold rush', 'Old GOLD', 'Calm']],
  ['silver', []],
])('finds what holds every word of "%s"', (query, found) => {
  const traders = [
    { accountId: 10, strategy: 'Gold rush' },
    { accountId: 12, strategy: 'Old GOLD' },
    { accountId: 17, strategy: 'Calm' },
  ];
  const options = { keys: ['accountId', 'strategy'] };
  const matches = TestBed.inject(FusePipe).transform(traders, query, options);
  expect(matches.map(({ strategy }) => strategy)).toEqual(found);
});
