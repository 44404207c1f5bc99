import type { ParamMap } from '@angular/router';
import { wayBackOf } from '@ui/back/way-back';
import { ordersRoute, positionsRoute } from './portfolio-paths';

// Where the screens of an order and of a position lead back to: where their address says, or else to their list.

export const orderBackTarget = (query: ParamMap) =>
  wayBackOf(query, { text: 'components.app.pathToOrders', defaultRoute: ordersRoute });

export const dealBackTarget = (query: ParamMap) =>
  wayBackOf(query, { text: 'components.app.pathToPositions', defaultRoute: positionsRoute });
