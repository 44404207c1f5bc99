import { Pipe, type PipeTransform } from '@angular/core';

/** As the framework's pipe, whose table of all letters would be part of the first load. */
@Pipe({ name: 'kxTitleCase' })
export class TitleCasePipe implements PipeTransform {
  transform(text: string | null | undefined): string {
    return (text ?? '').replace(
      /([\p{L}\d])(\S*)/gu,
      (_, first: string, rest: string) => first.toUpperCase() + rest.toLowerCase(),
    );
  }
}
