// What other features may use of this one. The start screen takes its header from `./header`, which is far lighter.

export { type AccountListItem, selectAccountList, selectCurrentAccountItem, toPick } from './account-list';
export { AccountKind, MoneyActionType, PositionAccountingModel } from './account-types';
export { AccountsFacadeService } from './accounts-facade.service';
export { AccountActionsComponent } from './components/account-actions.component';
export { AccountCardComponent } from './components/account-card.component';
export { AccountListComponent } from './components/account-list.component';
export { AccountMoneyOperationsComponent } from './components/account-money-operations.component';

export { AccountModalService } from './dialogs/account-modal.service';
export * from './header';
export type { AccountPreset } from './opening/opening-form';
