import { createReducer, on } from '@ngrx/store';
import { pushTokenSet } from './actions';

export interface PushState {
  /** Under which the phone can be reached; empty until it has registered. */
  pushToken: string;
}
const initial: PushState = { pushToken: '' };

export const pushReducer = createReducer(
  initial,
  on(pushTokenSet, (_, { pushToken }) => ({ pushToken })),
);
