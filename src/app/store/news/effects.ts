/*
 * Turns each request for news into a call, and its outcome into `addNews` or `newsError`.
 */
import { inject } from '@angular/core';
import { Actions, ofType } from '@ngrx/effects';
import { takeUntil } from 'rxjs';
import { NewsApi } from '@core/rest/apis';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { commandEffect } from '../effects';
import { addNews, clearNews, getNews, newsError } from './actions';

export const getNews$ = commandEffect(getNews, {
  order: 'newest',
  call: () => {
    const api = inject(NewsApi);
    const left = inject(Actions).pipe(ofType(clearNews));
    // A `max` of 0 is sent as undefined, like a missing one. `clearNews` drops a late answer,
    // which would otherwise fill the emptied list.
    return ({ symbol, max }) =>
      api.getNews({ symbol, max: max || undefined }).pipe(unwrapRestResponse(), takeUntil(left));
  },
  answer: ({ news }) => addNews({ news }),
  failure: newsError,
});
