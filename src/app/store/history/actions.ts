import { createAction, props } from '@ngrx/store';
import type { HistoryPeriod } from './reducer';

/** Drops what was loaded for another period. */
export const setHistoryPeriod = createAction('[TTP History] set period', props<HistoryPeriod>());
