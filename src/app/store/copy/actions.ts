import { createAction } from '@ngrx/store';

export const resetCopyTrading = createAction('[Copy] reset');
