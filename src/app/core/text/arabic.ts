const ARABIC = /\p{Script=Arabic}/u;

/** What later becomes markup or is filled in: marks inside it would break it. */
const CODE = /(%link%.*?%sep%|%[a-z]+%|<[^>]*>|{{\w+}})/;

const CHARACTER = String.raw`(?:&#?\w+;|[\d&]|[^\P{L}\p{Script_Extensions=Arabic}])`;
const GAP = String.raw`[ \u00a0!"#$%'*+,./:=?@_−–-]`;
/** "−1,204.50 USD", "#1012", "1:100", "20%", "BRK-B.ny". */
const LEFT_TO_RIGHT = new RegExp(`[-+−±#$€£]*${CHARACTER}(?:${GAP}*${CHARACTER})*%?`, 'gu');

/**
 * In an Arabic sentence a sign would change to the other side of its figure, and a symbol at the beginning would
 * turn the whole sentence round. So each such run is set apart, between two invisible marks.
 */
export function isolateLeftToRight(text: string): string {
  if (!ARABIC.test(text)) return text;
  return text
    .split(CODE)
    .map((piece, place) => (place % 2 ? piece : piece.replace(LEFT_TO_RIGHT, '\u2066$&\u2069')))
    .join('');
}
