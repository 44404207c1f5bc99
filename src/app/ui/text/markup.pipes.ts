import { Pipe, type PipeTransform, SecurityContext, inject } from '@angular/core';
import { DomSanitizer, type SafeHtml } from '@angular/platform-browser';
import { COMMON_ICONS } from '@core/tokens';
import {
  boldCodes,
  colorCodes,
  escapeParameters,
  nowrapCodes,
  paragraphCodes,
  replacePatterns,
} from '@core/text/markup';

/** Wherever a translation is bound as markup: `key | translate: (parameters | kxEscape) | kxBold`. */
@Pipe({ name: 'kxEscape' })
export class EscapePipe implements PipeTransform {
  transform(parameters: object | null | undefined): Record<string, unknown> {
    return escapeParameters(parameters ?? {});
  }
}

// Chained behind a translation; the result is bound as an element's markup.

@Pipe({ name: 'kxBold' })
export class BoldPipe implements PipeTransform {
  transform(text: string): string {
    return replacePatterns(text, boldCodes);
  }
}

@Pipe({ name: 'kxColor' })
export class ColorPipe implements PipeTransform {
  transform(text: string): string {
    return replacePatterns(text, colorCodes);
  }
}

@Pipe({ name: 'kxMultiline' })
export class MultilinePipe implements PipeTransform {
  transform(text: string): string {
    return replacePatterns(text, paragraphCodes);
  }
}

@Pipe({ name: 'kxTextNowrap' })
export class TextNowrapPipe implements PipeTransform {
  transform(text: string): string {
    return replacePatterns(text, nowrapCodes);
  }
}

@Pipe({ name: 'kxList' })
export class ListPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);
  private readonly checkIcon = inject(COMMON_ICONS).check;

  /** The icons need trusted markup, so whatever the text itself brings is cleaned before. */
  transform(text: string, withIcons = false): SafeHtml {
    const [item, itemEnd] = withIcons
      ? [
          `<li><ion-icon color="primary" class="kx-icon kx-icon-xl shrink-0" src="${this.checkIcon}"></ion-icon><div>`,
          '</div></li>',
        ]
      : ['<li class="check-icon">', '</li>'];
    const list = replacePatterns(this.sanitizer.sanitize(SecurityContext.HTML, text) ?? '', {
      '%ul%': '<ul>',
      '%eoul%': '</ul>',
      '%li%': item,
      '%eoli%': itemEnd,
    });
    return this.sanitizer.bypassSecurityTrustHtml(list);
  }
}

/** The parts of a text around its link; the middle one is what the link says. */
@Pipe({ name: 'kxLink' })
export class LinkPipe implements PipeTransform {
  transform(text: string): string[] {
    return text.replace(/%(eo)?link%/g, '').split('%sep%');
  }
}
