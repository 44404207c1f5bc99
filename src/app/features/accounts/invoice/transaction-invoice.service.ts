/*
 * Builds the invoice PDF for a deposit and passes it to `savePdf`. The texts are composed first,
 * since they decide the language and the font; then the library, the logo and any font files are
 * loaded, and the page is drawn. A failed load rejects `generateInvoice` before anything is saved.
 */
import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { PersonalInfo } from '@core/rest/profile';
import { dayjs } from '@core/text/dates';
import { type Deposit, type Wording, drawInvoice, fontFor, wordingOf } from './invoice-page';
import { savePdf } from './save-pdf';

const LOGO = 'assets/imgs/invoicelogo/logo.png';
/**
 * The keys double as the style names under which the fonts are registered.
 */
const plexFiles = { normal: 'IBMPlexSans_400Regular.ttf', bold: 'IBMPlexSans_700Bold.ttf' };

/**
 * `flat` opens up the address and the box. A single letter that neither font has makes the result
 * undefined.
 */
const fontOf = (wording: Wording) => fontFor(Object.values(wording).flat().join(''));

async function load(address: string): Promise<Uint8Array> {
  // `fetch` does not reject on a status such as 404, so without this check an error page would
  // pass for image or font data.
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${address}: ${answer.status}`);
  return new Uint8Array(await answer.arrayBuffer());
}

/** Writes the invoice that a client hands to the bank. It carries the day on which its screen was opened. */
@Injectable()
export class TransactionInvoiceService {
  private readonly translations = inject(TranslateService);
  private readonly currentDate = dayjs().format('YYYY/MM/DD');

  async generateInvoice(
    { id, account, amount, currency, details }: Deposit & { id: string; currency: string },
    { first_name, last_name }: PersonalInfo,
  ): Promise<void> {
    const name = [first_name ?? '', last_name ?? ''];
    // If either name has a letter that no font can write, as in 王伟, both are left blank.
    const [firstname, secondname] = fontFor(name.join('')) ? name : ['', ''];
    const params = {
      firstname,
      secondname,
      account,
      accountNo: account,
      amount: amount.value,
      currency,
      transaction: id,
      invoice: id,
    };
    const own = wordingOf(details, (key) => this.translations.instant(key, params));
    // Falls back to English when the client's language cannot be written. The bank details are the
    // same in both, so even the English wording may lack a font, and then `plex` is used.
    const wording = fontOf(own)
      ? own
      : wordingOf(details, (key) => this.translations.instant(key, params, 'en'));
    const font = fontOf(wording) ?? 'plex';

    const [{ jsPDF }, logo] = await Promise.all([import('jspdf'), load(LOGO)]);
    const pdf = new jsPDF({ orientation: 'portrait', format: 'a4', compress: true });
    for (const [style, file] of font === 'plex' ? Object.entries(plexFiles) : []) {
      const bytes = await load(`assets/fonts/${file}`);
      // `btoa` takes one character per byte, hence the detour through `String.fromCharCode`.
      pdf.addFileToVFS(file, btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join('')));
      pdf.addFont(file, font, style);
    }
    drawInvoice(pdf, wording, { font, date: this.currentDate, logo });
    await savePdf(pdf, 'invoice.pdf');
  }
}
