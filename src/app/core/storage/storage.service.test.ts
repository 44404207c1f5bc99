/*
 * Checks what survives the way through text-only preferences, and how the stream operators of
 * `StorageService` behave with skipped, empty and overtaken work. The preferences outlive a test,
 * so they are cleared before each one, and that has to be awaited.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, forkJoin, of, Subject } from 'rxjs';
import { StorageService } from './storage.service';

describe('StorageService', () => {
  let storage: StorageService;
  beforeEach(async () => {
    storage = TestBed.inject(StorageService);
    await firstValueFrom(storage.clear());
  });
  const stored = (key: string) => firstValueFrom(storage.getItem(key));

  // Pairs of what is written and what is read. No type is stored, so the text 100 comes back as a
  // number. The text 1.50 stays a text, because as a number it would print as 1.5.
  it.each([
    [100, 100],
    [1e21, 1e21],
    [false, false],
    [
      { symbol: 'EUR/USD', feedId: 1 },
      { symbol: 'EUR/USD', feedId: 1 },
    ],
    [[], []],
    ['Y', 'Y'],
    ['', ''],
    ['100', 100],
    // texts that only look like numbers
    ['12345678901234567890', '12345678901234567890'],
    ['000000000000000000000001', '000000000000000000000001'],
    ['12345678901e234567890123', '12345678901e234567890123'],
    ['1.50', '1.50'],
    [null, null],
    [undefined, null],
  ])('writes %j and reads %j', async (written, read) => {
    // An earlier value is there first, so the null and undefined rows prove that the key is taken
    // away and not just left unwritten.
    await firstValueFrom(storage.setItem('key', 'before'));
    await firstValueFrom(storage.setItem('key', written));
    expect(await stored('key')).toEqual(read);
  });

  it('gives a token of digits as the text that it is', async () => {
    await firstValueFrom(storage.setItem('token', '12345678'));
    expect(await firstValueFrom(storage.getText('token'))).toBe('12345678');
    expect(await firstValueFrom(storage.getText('other'))).toBeNull();
  });

  it('reads, writes and removes on the way of a stream', async () => {
    const written = of('v').pipe(
      storage.setStorageItemsPropagationOperator(false, { key: '', value: 0 }, { key: 'a', value: 1 }),
      storage.getStorageItemsPropagationOperator('a', null, 'b'),
    );
    // The skipped null key leaves no gap in the result, whereas the missing key b gives null.
    // Reading 1 for a shows that the write was finished before the read began.
    expect(await firstValueFrom(written)).toEqual(['v', 1, null]);
    expect(await firstValueFrom(storage.keys())).toEqual(['a']);
    await firstValueFrom(of(0).pipe(storage.removeStorageItemsOperator('a')));
    expect(await firstValueFrom(storage.hasKey('a'))).toBe(false);
  });

  it('answers also when there is nothing to do, so that a login chain goes on', async () => {
    // A join of nothing ends without a value, which would end the chain too. The operators must
    // deliver the incoming value or an empty list instead.
    const outcome = forkJoin([
      of('v').pipe(storage.setStorageItemsPropagationOperator(false)),
      of('v').pipe(storage.getStorageItemsOperator()),
      of('v').pipe(storage.removeStorageItemsPropagationOperator(undefined)),
    ]);
    expect(await firstValueFrom(outcome)).toEqual(['v', [], 'v']);
  });

  it('drops the result of a value that was overtaken', async () => {
    await firstValueFrom(storage.setItem('a', 1));
    const incoming = new Subject<string>();
    const seen: unknown[] = [];
    incoming.pipe(storage.getStorageItemsPropagationOperator('a')).subscribe((value) => seen.push(value));
    incoming.next('old');
    incoming.next('new');
    // The second value comes in before the first read is answered, which cancels the first result.
    // These two reads merely give the pending ones time to arrive.
    await stored('a');
    await stored('a');
    expect(seen).toEqual([['new', 1]]);
  });
});
