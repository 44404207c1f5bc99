import { adviceReducer } from './advice/reducer';
import { chartReducer } from './charts/reducer';
import { copyReducer } from './copy/reducer';
import { corpEventsReducer } from './events/reducer';
import { aggregatorReducer } from './feeds/reducer';
import { tradeHistoryReducer } from './history/reducer';
import { hubReducer } from './hub/reducer';
import { defaultInstrumentRulesReducer, instrumentRulesReducer } from './instrument-rules/reducer';
import { instrumentNewsReducer } from './news/reducer';
import { ordersReducer } from './orders/reducer';
import { pushReducer } from './push/reducer';
import { instrumentSearchReducer } from './search/reducer';
import { sortingReducer } from './sorting/reducer';
import { transactionsReducer } from './transactions/reducer';

/** The state that neither the start screen nor the login reads. It comes with the effects. */
export const lateSlices = {
  orders: ordersReducer,
  sortingState: sortingReducer,
  tradeHistoryState: tradeHistoryReducer,
  vexoAdvising: adviceReducer,
  copyState: copyReducer,
  pushNotificationState: pushReducer,
  hubState: hubReducer,
  transactionState: transactionsReducer,
  aggregatorData: aggregatorReducer,
  instrumentRules: instrumentRulesReducer,
  defaultInstrumentRules: defaultInstrumentRulesReducer,
  instrumentSearchState: instrumentSearchReducer,
  chartState: chartReducer,
  instrumentNewsState: instrumentNewsReducer,
  corpEventsState: corpEventsReducer,
};
