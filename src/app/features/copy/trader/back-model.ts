import { AppRoutes } from '@core/app-routes';
import type { NavigateBackModel } from '@ui/back/navigate-back.component';

const OVERVIEW = `${AppRoutes.COPY}/${AppRoutes.COPY_OVERVIEW}`;

/** The way back from a trader's page. A full card falls back to the same page as its list shows it. */
export function backModel(path: string, query: Readonly<Record<string, string>>): NavigateBackModel {
  const { fullcard, ...kept } = query;
  const { from, redirectUrl } = kept;
  const list = from?.toLowerCase();
  if (list && fullcard)
    return {
      text: `tandix.back.${list}`,
      defaultRoute: `${path}?${new URLSearchParams({ ...kept, origin: list })}`,
    };
  if (list) return { text: `tandix.menu.${list}`, defaultRoute: `${OVERVIEW}/${list}` };
  return redirectUrl
    ? { text: 'utils.back', defaultRoute: redirectUrl }
    : { text: 'tandix.menu.top', defaultRoute: OVERVIEW };
}
