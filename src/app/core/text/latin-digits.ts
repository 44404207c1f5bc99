const isDigit = (code: number) => /\p{Nd}/u.test(String.fromCodePoint(code));

/** Each script has its ten digits in a row. */
function valueOf(digit: string): number {
  const code = digit.codePointAt(0)!;
  let zero = code;
  while (isDigit(zero - 1)) zero--;
  return (code - zero) % 10;
}

/** Numbers as the app and its servers read them, whatever script they are typed in. */
export const withLatinDigits = (text: string): string =>
  text.replace(/[^\P{Nd}0-9]/gu, (digit) => String(valueOf(digit))).replaceAll('٫', '.');
