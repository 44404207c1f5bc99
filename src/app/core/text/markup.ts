type Codes = Readonly<Record<string, string>>;

const span = (name: string): [string, string][] => [
  [`%${name}%`, `<span class="${name}">`],
  [`%eo${name}%`, '</span>'],
];

export const boldCodes: Codes = { '%b%': '<b>', '%eob%': '</b>' };
export const paragraphCodes: Codes = { '%nl%': '<p>', '%eonl%': '</p>' };
export const nowrapCodes: Codes = Object.fromEntries(span('nowrap'));
export const colorCodes: Codes = Object.fromEntries(
  ['primary', 'medium', 'light', 'success', 'danger', 'white', 'black'].flatMap(span),
);

/** Translated texts hold codes in place of markup. */
export function replacePatterns(text: string, codes: Codes): string {
  return Object.entries(codes).reduce((result, [code, markup]) => result.replaceAll(code, markup), text);
}

const entities: Codes = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };

/** Markup that shows the text as it is. */
export function escapeMarkup(text: string): string {
  return replacePatterns(text, entities);
}

/** For a translation that is bound as markup: its parameters come from servers and other people. */
export function escapeParameters(parameters: object = {}): Record<string, unknown> {
  return Object.fromEntries(Object.entries(parameters).map(([name, value]) => [name, escapeValue(value)]));
}

function escapeValue(value: unknown): unknown {
  if (typeof value === 'string') return escapeMarkup(value);
  if (Array.isArray(value)) return value.map(escapeValue);
  return value && typeof value === 'object' ? escapeParameters(value) : value;
}
