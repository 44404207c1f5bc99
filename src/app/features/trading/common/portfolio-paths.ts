import { AppRoutes } from '@core/app-routes';

// The three lists of the portfolio, to which the other trading screens lead back.

export const positionsRoute = `${AppRoutes.PORTFOLIO}/${AppRoutes.POSITIONS}`;
export const ordersRoute = `${AppRoutes.PORTFOLIO}/${AppRoutes.ORDERS}`;
export const historyRoute = `${AppRoutes.PORTFOLIO}/${AppRoutes.HISTORY}`;
