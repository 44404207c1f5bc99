/** Stored texts hold characters beyond Latin 1 by number: "<[U8364]>". */
export function escapeText(text: string): string {
  return text.replace(/[\0\u0100-\uffff]/g, (unit) => `<[U${unit.charCodeAt(0)}]>`);
}

export function unescapeText(text: string): string {
  return text.replace(/<\[U(\d+)\]>/g, (marker, digits: string) =>
    Number(digits) > 0x7fffffff ? marker : String.fromCharCode(Number(digits)),
  );
}
