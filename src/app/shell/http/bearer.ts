import type { HttpRequest } from '@angular/common/http';

/** The token that has signed a request to the personal area. */
export const bearerOf = ({ headers }: HttpRequest<unknown>): string | undefined =>
  headers.get('Authorization')?.replace('Bearer ', '');
