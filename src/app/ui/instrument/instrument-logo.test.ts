import { TestBed } from '@angular/core/testing';
import { InstrumentLogoLoader, LOGO_STORAGE_URL } from './instrument-logo-loader';

describe('InstrumentLogoLoader', () => {
  let asked: string[];
  let storage: ReadonlySet<string>;

  beforeEach(() => {
    vi.useFakeTimers();
    asked = [];
    vi.stubGlobal(
      'Image',
      class {
        onload?: () => void;
        onerror?: () => void;
        private address = '';
        get src() {
          return this.address;
        }
        set src(address: string) {
          this.address = address;
          const name = address.slice('https://logos/'.length, -'.svg'.length);
          asked.push(name);
          queueMicrotask(() => (storage.has(name) ? this.onload?.() : this.onerror?.()));
        }
      },
    );
    TestBed.configureTestingModule({
      providers: [{ provide: LOGO_STORAGE_URL, useValue: 'https://logos/' }],
    });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  /** The address of the logo, and the pictures that were asked for on the way. */
  async function load(name: string, ...stored: string[]) {
    storage = new Set(stored);
    asked = [];
    let file: string | undefined;
    TestBed.inject(InstrumentLogoLoader)
      .getFile(name)
      .subscribe((address) => (file = address));
    await vi.advanceTimersByTimeAsync(1);
    return { file, asked };
  }

  it('prefers the picture of the listing to that of the company, and asks once', async () => {
    const listing = { file: 'https://logos/TSLA.NQ.svg', asked: ['TSLA.NQ'] };
    expect(await load('TSLA.nq', 'TSLA.NQ', 'TSLA')).toEqual(listing);
    expect(await load('TSLA.nq')).toEqual({ ...listing, asked: [] });
    expect(await load('BRK.B.ny', 'BRK')).toEqual({
      file: 'https://logos/BRK.svg',
      asked: ['BRK.B', 'BRK'],
    });
  });

  it('keeps the placeholder of a missing picture for a while', async () => {
    const missing = await load('USD_');
    expect(missing.file).not.toContain('https:');
    expect((await load('USD_', 'USD_')).asked).toEqual([]);
    await vi.advanceTimersByTimeAsync(60_000);
    expect((await load('USD_', 'USD_')).file).toBe('https://logos/USD_.svg');
  });

  it('keeps a name from changing the address', async () => {
    expect((await load('a/b#c?d')).asked).toEqual(['a/b%23c%3Fd']);
  });
});
