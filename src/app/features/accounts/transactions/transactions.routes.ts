/*
 * Maps the transaction paths to their screens; deposit and withdrawal share one component and
 * differ in their route data.
 */
import type { Routes } from '@angular/router';
import { AppRoutes } from '@core/app-routes';
import { modalHistoryGuard } from '@shell/routes/modal-back.guard';
import { accountGuard } from '@shell/routes/session.guards';
import { MoneyStartComponent } from '../money/money-start.component';
import { TransactionHistoryComponent } from './transaction-history.component';
import { TransactionInfoComponent } from './transaction-info.component';

/**
 * Asked before a screen is left; the list has no such guard.
 */
const leaving = { canDeactivate: [modalHistoryGuard] };
/**
 * Adds the check on entry to the one on leaving, for the two money screens.
 */
const ofAccount = { canActivate: [accountGuard], ...leaving };

/**
 * pathMatch 'full' is needed on the empty path, which would otherwise be a prefix of every
 * address.
 */
export const transactionsRoutes: Routes = [
  { path: '', pathMatch: 'full', component: TransactionHistoryComponent },
  { path: AppRoutes.DEPOSIT, component: MoneyStartComponent, data: { type: 'deposit' }, ...ofAccount },
  { path: AppRoutes.WITHDRAW, component: MoneyStartComponent, data: { type: 'withdraw' }, ...ofAccount },
  { path: 'info/:id', component: TransactionInfoComponent, ...leaving },
];
