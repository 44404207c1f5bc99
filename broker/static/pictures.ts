import type { Market } from '../market/market';
import { hash } from '../market/random';

const signs: Readonly<Record<string, string>> = { USD: '$', EUR: '€', GBP: '£', JPY: '¥', CHF: 'Fr' };

/** The logo of an instrument or, by its code and "_", of a currency; some instruments have none. */
export function logo(market: Market, name: string): string | null {
  const currency = /^([A-Z]{3})_$/.exec(name)?.[1];
  if (currency) return badge(signs[currency] ?? currency, currency);
  const ticker = name.split('.')[0]!;
  const isListed = market.listings.some(
    ({ symbol }) => symbol.toUpperCase() === name.toUpperCase() || symbol.split('.')[0] === ticker,
  );
  return isListed && hash(ticker) % 8 ? badge(ticker.slice(0, 2), ticker) : null;
}

function badge(text: string, key: string): string {
  const size = text.length > 2 ? 10 : 15;
  return svg(
    32,
    32,
    `<rect width="32" height="32" fill="${colour(key, 38)}"/>` +
      `<text x="50%" y="50%" dy=".36em" text-anchor="middle" fill="#fff" font-family="sans-serif" ` +
      `font-weight="600" font-size="${size}">${escaped(text)}</text>`,
  );
}

/** A head and shoulders in a trader's own colour. */
export const portrait = (key: string): string =>
  svg(
    64,
    64,
    `<rect width="64" height="64" fill="${colour(key, 82)}"/>` +
      `<g fill="${colour(key, 38)}"><circle cx="32" cy="25" r="12"/><circle cx="32" cy="66" r="25"/></g>`,
  );

/** The picture of a news item: a skyline that is always the same for the same key. */
export function newsPicture(key: string): string {
  const towers = Array.from({ length: 12 }, (_, i) => {
    const height = 40 + (hash(`${key} ${i}`) % 110);
    return `<rect x="${i * 27}" y="${180 - height}" width="24" height="${height}" fill="${colour(key, 30)}"/>`;
  });
  return svg(320, 180, `<rect width="320" height="180" fill="${colour(key, 78)}"/>${towers.join('')}`);
}

const colour = (key: string, lightness: number) => `hsl(${hash(key) % 360} 45% ${lightness}%)`;

const svg = (width: number, height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${content}</svg>`;

export const escaped = (text: string) =>
  text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);
