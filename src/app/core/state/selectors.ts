/*
 * Takes the store apart for its readers: four feature selectors fetch a slice by its key, and the
 * rest narrow a slice to a single value. They are memoized, so a change elsewhere in a slice
 * doesn't count as a change of that value. The keys must match those under which the reducers are
 * provided.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { CommonState, ConnectionState, LogsState, SessionState } from './state';

const selectCommon = createFeatureSelector<CommonState>('common');
const selectConnection = createFeatureSelector<ConnectionState>('connection');
const selectLogsState = createFeatureSelector<LogsState | undefined>('logs');
export const selectSessionState = createFeatureSelector<SessionState>('session');

export const selectActiveInstrument = createSelector(selectCommon, (common) => common.activeInstrument);
export const selectCurrentLocale = createSelector(selectCommon, (common) => common.currentLocale);
export const selectCaptchaMode = createSelector(selectCommon, (common) => common.captchaMode);

export const selectConnectionStatus = createSelector(selectConnection, (state) => state.currentStatus);
export const selectConnectivityHealthState = createSelector(
  selectConnection,
  (s) => s.connectivityHealthState,
);
export const selectConnectionConfig = createSelector(selectConnection, (state) => state.connectionConfig);

/**
 * Without a logs slice this gives undefined instead of throwing; the other slices have to be
 * there.
 */
export const selectLogs = createSelector(selectLogsState, (state) => state?.logs);

export const selectLoginResponse = createSelector(selectSessionState, (session) => session.loginResponse);
export const selectIdentity = createSelector(selectSessionState, (session) => session.identityResponse);
export const selectApplicationState = createSelector(
  selectSessionState,
  (session) => session.applicationState,
);
export const selectHasBackendError = createSelector(selectSessionState, (session) => !!session.backendError);
export const selectAppReady = createSelector(selectSessionState, (session) => session.appReady);
export const selectAppsFlyerInitialized = createSelector(selectSessionState, (s) => s.appsFlyerInitialized);
/**
 * False for a client, but also while there is no login response or its `isGuest` is null, so false
 * doesn't prove that somebody is logged in.
 */
export const selectIsGuestSession = createSelector(selectLoginResponse, (login) => !!login?.isGuest);
