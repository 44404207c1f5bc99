import { Pipe, type PipeTransform } from '@angular/core';

const entities: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/** Markup that cuts a single long word short; a text of several words wraps by itself. */
@Pipe({ name: 'kxEllipsisSingleWord' })
export class EllipsisSingleWordPipe implements PipeTransform {
  transform(text: string): string {
    if (/\s/.test(text.trim())) return text;
    const escaped = text.replace(/[&<>"']/g, (character) => entities[character] ?? character);
    return `<span class="truncate block">${escaped}</span>`;
  }
}
