import { Holds } from './holds';

describe('Holds', () => {
  it('tells only when the set of keys changes', () => {
    const holds = new Holds();
    expect(holds.take(['EURUSD$1', 'TSLA$2'])).toBe(true);
    expect(holds.take(['EURUSD$1'])).toBe(false);
    expect(holds.release(['EURUSD$1', 'UNKNOWN$1'])).toBe(false);
    expect(holds.release(['EURUSD$1'])).toBe(true);
    expect(holds.keys).toEqual(['TSLA$2']);
  });
});
