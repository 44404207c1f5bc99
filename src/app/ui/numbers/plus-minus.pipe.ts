import { Pipe, type PipeTransform } from '@angular/core';
import { signedText } from '@core/text/number-text';

/** Any argument leaves out the blank after the sign. */
@Pipe({ name: 'kxPlusMinus' })
export class PlusMinusPipe implements PipeTransform {
  transform<T extends string | null | undefined>(text: T, ...tight: unknown[]): T | string {
    return text ? signedText(text, tight.length > 0) : text;
  }
}
