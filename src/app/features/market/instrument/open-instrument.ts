import type { Router } from '@angular/router';
import type { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { updateActiveInstrument } from '@core/state/actions';
import { selectOnce } from '@core/state/select-once';
import { selectIdentity } from '@core/state/selectors';
import type { InstrumentFeed } from '@core/state/state';
import { appendSearchHistory } from '@store/search/actions';

/** What a tap on an instrument in a list does: a client gets the order ticket, a guest the chart. */
export async function openInstrument(
  { symbol, feedId }: InstrumentFeed,
  store: Store,
  router: Router,
  from: string,
): Promise<boolean> {
  const { isGuest } = await firstValueFrom(store.pipe(selectOnce(selectIdentity)));
  store.dispatch(updateActiveInstrument({ instrumentFeed: { symbol, feedId } }));
  if (!isGuest) store.dispatch(appendSearchHistory({ symbol }));
  const path = isGuest ? `/${AppRoutes.CHART}/${AppRoutes.PATH_VIEW}` : `/${AppRoutes.ORDER}`;
  return router.navigate([path], { queryParams: { from } });
}
