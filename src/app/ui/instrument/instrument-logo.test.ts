import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { InstrumentLogoLoader, LOGO_STORAGE_URL } from './instrument-logo-loader';
import { instrumentLogoPlaceholder } from './logo-placeholder';

describe('InstrumentLogoLoader', () => {
  let pictures: Blob[];
  let requests: HttpTestingController;

  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    pictures = [];
    vi.stubGlobal(
      'URL',
      Object.assign(URL, { createObjectURL: (blob: Blob) => `blob:${pictures.push(blob)}` }),
    );
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        { provide: LOGO_STORAGE_URL, useValue: 'https://logos/' },
      ],
    });
    requests = TestBed.inject(HttpTestingController);
  });
  afterEach(() => {
    requests.verify();
    vi.useRealTimers();
  });

  /** The address of the logo once the storage has answered each name: with a picture or with a status. */
  function load(name: string, answers: Record<string, string | number>): string | undefined {
    let file: string | undefined;
    TestBed.inject(InstrumentLogoLoader)
      .getFile(name)
      .subscribe((address) => (file = address));
    vi.runOnlyPendingTimers();
    for (const [picture, answer] of Object.entries(answers)) {
      const request = requests.expectOne(`https://logos/${picture}.svg`);
      if (typeof answer === 'number') request.flush('', { status: answer, statusText: 'no' });
      else request.flush(answer);
    }
    return file;
  }
  const last = () => pictures.at(-1)!.text();

  it('prefers the picture of the listing to that of the company, and asks once', async () => {
    const file = load('TSLA.nq', { 'TSLA.NQ': '<svg>listing</svg>', TSLA: '<svg>company</svg>' });
    expect(await last()).toBe('<svg>listing</svg>');
    expect(load('TSLA.nq', {})).toBe(file);
    load('BRK.B.ny', { 'BRK.B': 404, BRK: '<svg>company</svg>' });
    expect(await last()).toBe('<svg>company</svg>');
  });

  it('draws letters for a missing picture, and asks again only after another failure', async () => {
    load('EUR_', { EUR_: 404 });
    expect(await last()).toContain('>EU</text>');
    load('EUR_', {});
    load('USD_', { USD_: 500 });
    load('USD_', { USD_: '<svg>dollar</svg>' });
    expect(await last()).toBe('<svg>dollar</svg>');
  });

  it('keeps a name from changing the address', () => {
    load('a/b#c?d', { 'a/b%23c%3Fd': 404 });
  });
});

it('escapes the letters of the placeholder', async () => {
  expect(await instrumentLogoPlaceholder('<&script>').text()).toContain('>&lt;&amp;</text>');
});
