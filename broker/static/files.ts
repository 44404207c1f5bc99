/*
 * Makes the files that the app fetches, mostly on the fly. `fileAt` picks by the first part of the
 * path and hands the rest to a small builder, which pairs the content with its type. Null means
 * that there is no such file, and the builders for pictures and data pass it through.
 */
import { readFileSync } from 'node:fs';
import type { Market } from '../market/market';
import { escaped, logo, newsPicture, portrait } from './pictures';

export interface File {
  type: string;
  content: string;
}

/** What a phone's update check reads, by the name of the file; null where it is missing. */
export interface Versions {
  'min-version': { ios?: string; android?: string } | null;
  'test-info': { currentVersion: string; availableVersion: string } | null;
}

export const upToDate: Versions = {
  'min-version': { ios: '1.0.0', android: '1.0.0' },
  'test-info': { currentVersion: '4.8.3', availableVersion: '4.8.3' },
};

const picture = (content: string | null): File | null =>
  content === null ? null : { type: 'image/svg+xml', content };
const data = (value: object | null): File | null =>
  value && { type: 'application/json', content: JSON.stringify(value) };
/**
 * Title and text are escaped because `fileAt` puts parts of the requested address into them.
 */
const page = (title: string, text: string): File => ({
  type: 'text/html; charset=utf-8',
  content:
    `<!doctype html><meta name="viewport" content="width=device-width"><title>${escaped(title)}</title>` +
    `<h1>${escaped(title)}</h1><p>${escaped(text)}</p>`,
});

/**
 * Looked up beside this module and read anew for each request, so an edited script is served
 * without a restart.
 */
const script = (name: string): File => ({
  type: 'text/javascript',
  content: readFileSync(new URL(name, import.meta.url), 'utf8'),
});

/** What the app fetches beside the two servers: logos, versions, news and the pages that it opens. */
export function fileAt(market: Market, versions: Versions, url: URL): File | null {
  // Split before decoding, so an encoded slash stays inside its part. `/news/EURUSD/1.svg` gives
  // the folder `news`, `rest` as `EURUSD` and `1.svg`, and the name `EURUSD/1.svg`.
  const [folder, ...rest] = url.pathname.slice(1).split('/').map(decodeURIComponent);
  const name = rest.join('/');
  switch (folder) {
    case 'logos':
      return picture(logo(market, name.replace(/\.svg$/, '')));
    case 'traders':
      return picture(/^\d+\.svg$/.test(name) ? portrait(name) : null);
    case 'versions':
      return name === 'min-version' || name === 'test-info' ? data(versions[name]) : null;
    case 'news':
      return name.endsWith('.svg')
        ? picture(newsPicture(name))
        : page(`News about ${rest[0] ?? ''}`, 'Here would stand what the newspaper writes.');
    case 'member':
      return page('Member area', `Here would stand the page ${url.searchParams.get('redirect_url') ?? '/'}`);
    case 'identity-sdk.js':
    case 'captcha.js':
      // `folder` can only be one of the two names above, so no other file can be asked for this
      // way.
      return script(folder);
    default:
      return null;
  }
}
