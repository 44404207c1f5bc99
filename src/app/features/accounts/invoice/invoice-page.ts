/*
 * Composes the texts of a deposit invoice and draws them on a PDF page. `wordingOf` gets its
 * translations from the function passed in, and `drawInvoice` places the result from top to
 * bottom. `fontFor` tells which font can write a text; that font has to be known to the PDF in
 * both normal and bold before drawing starts, because the title is bold.
 */
import type { jsPDF } from 'jspdf';
import type { PersonalTransaction } from '@core/rest/wallet';

export type Deposit = NonNullable<PersonalTransaction['deposit']>;

const file = 'lk2.transactions.deposit.invoice-file';
const bank = 'lk2.transactions.bank';

/** Everything that is written on the invoice. */
export function wordingOf(details: Deposit['details'], text: (key: string) => string) {
  // The date passes an empty value, which leaves just the label and its colon; `drawInvoice`
  // writes the day itself.
  const entry = (key: string, value: string) => `${text(key)}: ${value}`;
  return {
    address: splitAddress(details.beneficiary_address),
    invoiceNo: text(`${file}.invoice-no`),
    accountNo: text(`${file}.account-no`),
    date: entry('corp-events.list.header.date', ''),
    title: text(`${file}.invoice`).toUpperCase(),
    commonInfo: text(`${file}.common-info`),
    payment: text(`${file}.payment`),
    guidance: text(`${file}.guidance`),
    box: [
      entry(`${bank}.beneficiary`, details.beneficiary),
      entry(`${file}.beneficiary-address`, details.beneficiary_address),
      entry(`${bank}.name`, details.bank_name),
      entry(`${bank}.address`, details.bank_address),
      entry(`${bank}.swift`, details.swift),
      entry(`${bank}.iban`, details.iban),
      entry(`${bank}.details`, details.details),
    ],
    expiration: text(`${file}.expiration`),
    licence: text(`${file}.licence`),
  };
}
/**
 * Derived from the function, so a text added there belongs to the type without further work.
 */
export type Wording = ReturnType<typeof wordingOf>;

/**
 * Puts the first two parts on one line, the last two on another and each part between on its own;
 * lines before the last end in a comma. For 'a, b, c, d, e' the first splice leaves c, d, e and
 * the second leaves c, giving 'a, b,', 'c,' and 'd, e'. With at most two parts nothing is left for
 * `last`, and an empty address gives one empty line.
 */
export function splitAddress(address: string): string[] {
  const parts = address.split(',').map((part) => part.trim());
  const first = parts.splice(0, 2).join(', ');
  const last = parts.splice(-2).join(', ');
  return last ? [...[first, ...parts].map((line) => `${line},`), last] : [first];
}

/** The letters of the PDF's own font, and those of the one that can be embedded. */
const alphabets = [
  ['helvetica', /^[\n -~\u00a0-ÿŒœŠšŸŽž–—‘’‚“”„•…€™]*$/],
  ['plex', /^[\n -~\u00a0-ſƏƠơƯưȘ-țəʻʼΆ-ώЀ-џҐ-ӂӐ-әӜ-өẞẠ-ỹ\u2009\u202f‐-―‘’‚“”„•…‹›€™№]*$/],
] as const;

/** The plainest font that has every letter, if there is one. */
export const fontFor = (text: string) => alphabets.find(([, letters]) => letters.test(text))?.[0];

const RIGHT = 200;
const TEXT_WIDTH = 180;

/** Positions are millimetres on an A4 page. */
export function drawInvoice(
  pdf: jsPDF,
  wording: Wording,
  { font, date, logo }: { font: string; date: string; logo: Uint8Array },
): void {
  // Measures with the font and size set at that moment, so these must be set before a text is
  // split.
  const linesOf = (text: string): string[] => pdf.splitTextToSize(text, TEXT_WIDTH);
  const right = (text: string, y: number) => pdf.text(text, RIGHT, y, { align: 'right' });
  const paragraph = (text: string, top: number) => {
    const lines = linesOf(text);
    lines.forEach((line, index) => pdf.text(line, 10, top + 10 * index));
    return top + 10 * lines.length;
  };

  pdf.addImage(logo, 'PNG', 10, 12, 70, 11);
  pdf.setFont(font, 'normal').setFontSize(12);
  wording.address.forEach((line, index) => right(line, 20 + 6 * index));
  right(wording.invoiceNo, 50);
  right(wording.accountNo, 58);
  // The date ends at the right margin and is underlined; its label is placed backwards from there,
  // since both widths vary with language and font.
  const dateStart = RIGHT - pdf.getTextWidth(date);
  pdf.text(wording.date, dateStart - pdf.getTextWidth(`${wording.date} `), 66);
  pdf.text(date, dateStart, 66).line(dateStart, 67, RIGHT, 67);

  pdf.setFont(font, 'bold').setFontSize(16).text(wording.title, 115, 90, { align: 'center' });
  // Back to the normal style before the paragraphs are measured, or they would be split by the
  // title's widths.
  pdf.setFont(font, 'normal').setFontSize(12);
  // The inner call runs first, so the common information stands above the payment text.
  const paymentEnd = paragraph(wording.payment, paragraph(wording.commonInfo, 110));
  const top = paragraph(wording.guidance, paymentEnd + 10);

  let height = 0;
  for (const lines of wording.box.map(linesOf)) {
    // Wrapped lines of an entry stand 7 mm apart, but each line adds 10 to the height, which
    // leaves a gap between entries. An entry of two lines is written at 7 and 14, and the next
    // begins at 27.
    lines.forEach((line, index) => pdf.text(line, 15, top + height + 7 * (index + 1)));
    height += 10 * lines.length;
  }
  // The frame comes after its content because its height is known only now: seven entries of one
  // line make 70, plus 2.
  pdf.rect(10, top, 190, height + 2);
  paragraph(wording.licence, paragraph(wording.expiration, top + height + 11) + 4);
}
