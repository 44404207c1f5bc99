// What other features may use to show a position of their own kind.

export { DealWrapperBase } from './deal-wrapper-base';
export { DealStateService } from './deal-state.service';
export { DealHeaderComponent } from './details/deal-header.component';
export { DealInfoListComponent } from './details/deal-info-list.component';
export { DealInfoTableComponent } from './details/deal-info-table.component';
export { DealPageComponent } from './details/deal-page.component';
export { DealFormComponent } from './form/deal-form.component';
export { SystemDealComponent } from './system-deal.component';
