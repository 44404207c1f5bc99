import { Pipe, type PipeTransform } from '@angular/core';
import type { CorpEventsFilterEntry } from '@store/events/model';

/** The period, the instruments, the countries. Sorts in place. */
@Pipe({ name: 'kxCEFilterOrder' })
export class FilterOrderPipe implements PipeTransform {
  transform(entries: CorpEventsFilterEntry[]): CorpEventsFilterEntry[] {
    return entries.sort((a, b) => a.type.localeCompare(b.type));
  }
}
