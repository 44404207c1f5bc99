/*
 * Runs the logo loader against a stubbed fetch and faked timers, so that each test decides what
 * the server holds. The helper swaps the stored pictures, asks for one name and reports both the
 * outcome and the names requested. Calls within one test share a loader, so a later call sees what
 * an earlier one left in its cache.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { InstrumentLogoLoader, LOGO_STORAGE_URL } from './instrument-logo-loader';

const svg = (content: string, attributes = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9" ${attributes}>${content}</svg>`;

describe('InstrumentLogoLoader', () => {
  let asked: string[];
  let storage: Readonly<Record<string, string>>;
  let brokenImages: boolean;

  beforeEach(() => {
    vi.useFakeTimers();
    brokenImages = false;
    vi.stubGlobal('fetch', (address: string) => {
      // What is recorded is the escaped name: the base address and the ending are cut off.
      const name = address.slice('https://logos/'.length, -'.svg'.length);
      asked.push(name);
      const text = storage[name];
      return Promise.resolve(new Response(text, { status: text ? 200 : 404 }));
    });
    // Stands in for the browser's image decoding, so that a test can choose whether it succeeds.
    HTMLImageElement.prototype.decode = () =>
      brokenImages ? Promise.reject(new Error()) : Promise.resolve();
    TestBed.configureTestingModule({
      providers: [{ provide: LOGO_STORAGE_URL, useValue: 'https://logos/' }],
    });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  /** The logo's id or, of an image or a placeholder, its address or text; and what was asked for on the way. */
  async function load(name: string, stored: Readonly<Record<string, string>> = {}) {
    storage = stored;
    asked = [];
    const loading = firstValueFrom(TestBed.inject(InstrumentLogoLoader).getImage(name));
    // The loader subscribes through asyncScheduler, so nothing is fetched until the faked clock
    // moves; awaiting the result first would hang.
    await vi.advanceTimersByTimeAsync(1);
    const picture = (await loading)!;
    // A placeholder has neither id nor src; trimming drops the line breaks of its template.
    return { picture: picture.id || picture.getAttribute('src') || picture.textContent.trim(), asked };
  }
  const drawing = (id: string) => svg('<path d="M0 0h9"/>', `id="${id}"`);

  it('prefers the picture of the listing to that of the company, and asks once', async () => {
    const both = { 'TSLA.NQ': drawing('listing'), TSLA: drawing('company') };
    expect(await load('TSLA.nq', both)).toEqual({ picture: 'listing', asked: ['TSLA.NQ'] });
    expect(await load('TSLA.nq')).toEqual({ picture: 'listing', asked: [] });
    // The last dot cuts "BRK.B.ny" to "BRK.B", the first to "BRK".
    expect(await load('BRK.B.ny', { BRK: drawing('company') })).toEqual({
      picture: 'company',
      asked: ['BRK.B', 'BRK'],
    });
  });

  it('keeps the placeholder of a missing picture for a while', async () => {
    expect((await load('USD_')).picture).toBe('US');
    // The server has the picture by now, but the cached placeholder answers without a request.
    expect((await load('USD_', { USD_: drawing('dollar') })).asked).toEqual([]);
    await vi.advanceTimersByTimeAsync(60_000);
    expect((await load('USD_', { USD_: drawing('dollar') })).picture).toBe('dollar');
  });

  it('leaves to the browser what is more than a drawing, and replaces what is no picture', async () => {
    const styled = svg('<style>path{fill:red}</style><path d="M0 0h9"/>');
    expect((await load('STYLED', { STYLED: styled })).picture).toBe('https://logos/STYLED.svg');
    brokenImages = true;
    expect((await load('PAGE', { PAGE: '<!doctype html><p>Not found' })).picture).toBe('PA');
  });

  it('keeps a name from changing the address', async () => {
    // The slash separates path segments and stays; "#" and "?" would end the path.
    expect((await load('a/b#c?d')).asked).toEqual(['a/b%23c%3Fd']);
  });
});
