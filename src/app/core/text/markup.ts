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
