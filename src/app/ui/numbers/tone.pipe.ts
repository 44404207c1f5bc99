import { Pipe, type PipeTransform } from '@angular/core';
import type { Direction } from '@sdk/trading/enums';

/** The class of a side or a result: red for a sell or a loss, else green. */
export const toneOf = (value: Direction | number | null | undefined) =>
  value === 'sell' || Number(value) < 0 ? 'text-danger' : 'text-success';

@Pipe({ name: 'kxTone' })
export class TonePipe implements PipeTransform {
  readonly transform = toneOf;
}
