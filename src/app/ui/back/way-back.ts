import type { ParamMap } from '@angular/router';
import type { NavigateBackModel } from './navigate-back.component';

/** To a route, under the name that the texts have for it. */
export const wayBackTo = (route: string): NavigateBackModel => ({
  text: 'components.app.pathTo' + route.charAt(0).toUpperCase() + route.slice(1),
  defaultRoute: route,
});

/** As a screen's address tells it: `from` names a screen of the app, and `redirectUrl` any address in it. */
export function wayBackOf(query: ParamMap, otherwise: NavigateBackModel): NavigateBackModel {
  const [from, redirectUrl] = [query.get('from'), query.get('redirectUrl')];
  if (from) return wayBackTo(from);
  return redirectUrl ? { text: 'utils.back', defaultRoute: redirectUrl } : otherwise;
}
