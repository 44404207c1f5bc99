import { Pipe, type PipeTransform } from '@angular/core';
import { escapeMarkup } from '@core/text/markup';

/** Markup that cuts a single long word short; a text of several words wraps by itself. */
@Pipe({ name: 'kxEllipsisSingleWord' })
export class EllipsisSingleWordPipe implements PipeTransform {
  transform(text: string): string {
    if (/\s/.test(text.trim())) return text;
    return `<span class="truncate block">${escapeMarkup(text)}</span>`;
  }
}
