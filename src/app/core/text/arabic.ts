const ARABIC = /[\u0600-\u06ff]/;

/** What later becomes markup or is filled in: marks inside it would break it. */
const CODE = /(%link%.*?%sep%|%[a-z]+%|<[^>]*>|{{\w+}})/;

const CHARACTER = String.raw`(?:&#?\w+;|[\d&]|[^\P{L}\p{Script_Extensions=Arabic}])`;
const GAP = String.raw`[ \u00a0!"#$%'*+,./:=?@_−–-]`;
/** "−1,204.50 USD", "#1012", "1:100", "20%", "BRK-B.ny". */
const LEFT_TO_RIGHT = `[-+−±#$€£]*${CHARACTER}(?:${GAP}*${CHARACTER})*%?`;
/** Made at the first Arabic text: the tables of all letters would cost every start milliseconds. */
let leftToRight: RegExp | undefined;

/**
 * In an Arabic sentence a sign would change to the other side of its figure, and a symbol at the beginning would
 * turn the whole sentence round. So each such run is set apart, between two invisible marks.
 */
export function isolateLeftToRight(text: string): string {
  if (!ARABIC.test(text)) return text;
  const runs = (leftToRight ??= new RegExp(LEFT_TO_RIGHT, 'gu'));
  return text
    .split(CODE)
    .map((piece, place) => (place % 2 ? piece : piece.replace(runs, '\u2066$&\u2069')))
    .join('');
}
