/*
 * Shortens an id through `shortOrderId`; an empty or missing id comes back unchanged.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import { shortOrderId } from '@sdk/trading/short-order-id';

@Pipe({ name: 'kxShortId' })
export class ShortIdPipe implements PipeTransform {
  transform<T extends string | null | undefined>(id: T, tailLength?: number): T | string {
    // A tail length of 0 counts as none given.
    return id ? shortOrderId(id, tailLength || undefined) : id;
  }
}
