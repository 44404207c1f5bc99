import { createReducer, on } from '@ngrx/store';
import { clearAdvice } from './actions';

/** What the client has chosen on the way to an investment plan. */
export interface AdviceCaptureModel {
  termsAck: boolean;
  /** By the question's place, from 0. */
  questionnaire: ReadonlyMap<number, { questionId: number; optionId: number }>;
  accountId?: number;
  /** The portfolio's id as 24 hexadecimal characters, and its name. */
  strategy?: string;
  strategyName?: string;
}

export interface AdviceState {
  captureModel: AdviceCaptureModel;
}
const initial: AdviceState = { captureModel: { termsAck: false, questionnaire: new Map() } };

export const adviceReducer = createReducer(
  initial,
  on(clearAdvice, () => initial),
);
