// What the trading screens embed of the market's.

export { ChartComponent } from './chart/driver/chart.component';
export { ChartApiService } from './chart/engine/chart-api.service';
export { ChartOptionsComponent } from './chart/screen/chart-options.component';
export { InstrumentFeedBreadcrumbsComponent } from './instrument/instrument-feed-breadcrumbs.component';
export {
  INSTRUMENT_TECH_SPECS_ICONS,
  InstrumentTechSpecsService,
} from './instrument/instrument-tech-specs.service';
export { openOrderTicket } from './instrument/open-order-ticket';
export type { TradingHoursTable } from './instrument/trading-hours';
export { InstrumentNewsComponent } from './news/instrument-news.component';
export { InstrumentSearchModalService } from './search/instrument-search-modal.service';
export { injectInstrumentSwitch } from './search/instrument-switch';
