/*
 * Declares the actions that hand the push token to the reducer and prompt the push effects to
 * report.
 */
import { createAction, props } from '@ngrx/store';

export const pushTokenSet = createAction('[push] upload token set', props<{ pushToken: string }>());
export const pushSettingsRegistration = createAction('[push] settings registration');
export const notifyAboutPushStatus = createAction(
  '[push] notify server about push status update',
  props<{ enabled: boolean }>(),
);
