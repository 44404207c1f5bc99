/*
 * Lets templates write dates through the app's `DateWriter`, passing on absent values too.
 */
import { Injectable, Pipe, type PipeTransform, inject } from '@angular/core';
import { DateWriter } from '@core/text/date-writer';
import type { DateValue } from '@core/text/dates';

/**
 * Also injectable, so code can call it. As a pure pipe it runs again when an argument changes.
 */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'kxLocalizedDate' })
export class LocalizedDatePipe implements PipeTransform {
  private readonly writer = inject(DateWriter);

  transform(value: DateValue | null | undefined, format?: string, mode?: string): string {
    return this.writer.write(value, format, mode);
  }
}
