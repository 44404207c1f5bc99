import type { Router } from '@angular/router';
import { AppRoutes } from '@core/app-routes';

/** A new order in the active instrument. `from` is where the ticket leads back to. */
export function openOrderTicket(router: Router, from: string = AppRoutes.WATCHLISTS): void {
  void router.navigate([`/${AppRoutes.ORDER}`], { queryParams: { from } });
}
