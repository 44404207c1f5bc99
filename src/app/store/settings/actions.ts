import { createAction } from '@ngrx/store';

// The steps of a start, once what earlier versions have stored fits this one.

export const initAppVersion = createAction('[Common] Init app version');
export const initStorageVersion = createAction('[Common] Init storage version');
export const initTradingSettings = createAction('[Common] Init trading settings from db');
