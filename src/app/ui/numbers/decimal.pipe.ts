/*
 * Makes `decimalText` usable as a template pipe and, by injection, in classes.
 */
import { Injectable, Pipe, type PipeTransform } from '@angular/core';
import { decimalText } from '@core/text/number-text';

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'kxDecimal' })
export class DecimalPipe implements PipeTransform {
  readonly transform = decimalText;
}
