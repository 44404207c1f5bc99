/*
 * Chooses text and route of the back link from the query of an order screen: `from` goes first,
 * then `redirectUrl`, then the list of orders.
 */
import type { ParamMap } from '@angular/router';
import { AppRoutes } from '@core/app-routes';
import { backTextOf } from '@ui/back/back-text';
import type { NavigateBackModel } from '@ui/back/navigate-back.component';

export const ORDER_LIST = `${AppRoutes.PORTFOLIO}/${AppRoutes.ORDERS}`;

/** Where the order screens lead back to, as their address tells it. */
export function orderBackTarget(query: ParamMap): NavigateBackModel {
  const [from, redirectUrl] = [query.get('from'), query.get('redirectUrl')];
  if (from) {
    return {
      text: backTextOf(from),
      defaultRoute: from,
    };
  }
  // An empty parameter counts as absent, so the link has a route in each case.
  return redirectUrl
    ? { text: 'utils.back', defaultRoute: redirectUrl }
    : { text: 'components.app.pathToOrders', defaultRoute: ORDER_LIST };
}
