import { Pipe, type PipeTransform } from '@angular/core';

/** The translation key of "buy" or "sell". */
@Pipe({ name: 'kxDirection' })
export class DirectionPipe implements PipeTransform {
  transform(direction: string | null | undefined): string {
    return `utils.direction.${direction}`;
  }
}
