// What other features may use to show a position of their own kind.

export { DealWrapperBase } from './positions/deal-wrapper-base';
export { DealStateService } from './positions/deal-state.service';
export { DealHeaderComponent } from './positions/details/deal-header.component';
export { DealInfoListComponent } from './positions/details/deal-info-list.component';
export { DealInfoTableComponent } from './positions/details/deal-info-table.component';

export { DealFormComponent } from './positions/form/deal-form.component';
export { SystemDealComponent } from './positions/system-deal.component';
