/*
 * Holds the reducers for the common, connection, log and session parts of the core state. Each
 * takes the present state and an action and returns a new object with the changed fields, so that
 * selectors notice by reference. The connection and log reducers are made by functions, since they
 * depend on values from outside: the server and address format, the cap and the clock.
 */
import { createReducer, on } from '@ngrx/store';
import * as Core from './actions';
import { ConnectionStatus, ConnectivityIssue } from './connection-status';
import type { CommonState, ConnectionState, LogLevel, LogsState, SessionState } from './state';

const initialCommon: CommonState = { activeInstrument: null, currentLocale: null, captchaMode: 'unknown' };

/**
 * `??` keeps an instrument that is already active at startup, and `&&` keeps null as null where
 * there is nothing to give a feed to.
 */
export const commonReducer = createReducer(
  initialCommon,
  on(Core.updateActiveInstrument, (state, { instrumentFeed }) => ({
    ...state,
    activeInstrument: instrumentFeed,
  })),
  on(Core.refreshActiveInstrument, (state) => ({ ...state })),
  on(Core.setActiveInstrumentOnStartup, (state, { instrumentFeed }) => ({
    ...state,
    activeInstrument: state.activeInstrument ?? instrumentFeed,
  })),
  on(Core.updateActiveFeed, (state, { feedId }) => ({
    ...state,
    activeInstrument: state.activeInstrument && { ...state.activeInstrument, feedId },
  })),
  on(Core.updateCurrentLocale, (state, { localeId }) => ({ ...state, currentLocale: localeId })),
  on(Core.updateCaptchaMode, (state, { mode }) => ({ ...state, captchaMode: mode })),
);

/** `socketAddress` writes the scheme before a host. */
export function connectionReducer(guestServer: string, socketAddress: (host: string) => string) {
  // Worked out once and used for both the start and the reset. The reset copies it, so the
  // configuration is a new object even if the URL is the same.
  const defaults = { url: socketAddress(guestServer) };
  const initial: ConnectionState = {
    // makes the connection open its first socket at start
    currentStatus: ConnectionStatus.TemporaryDisconnected,
    connectivityHealthState: ConnectivityIssue.NONE,
    connectionConfig: defaults,
  };
  // A new URL and TemporaryDisconnected are set in one step. With two actions, subscribers could
  // see the new address while the status still said Ready.
  return createReducer(
    initial,
    on(Core.updateConnectionState, (state, { status }) => ({ ...state, currentStatus: status })),
    on(Core.updateConnectivityHealthState, (state, action) => ({
      ...state,
      connectivityHealthState: action.state,
    })),
    on(Core.updateNextConnectionUrl, (state, { url }) => ({
      ...state,
      currentStatus: ConnectionStatus.TemporaryDisconnected,
      connectionConfig: { ...state.connectionConfig, url: socketAddress(url) },
    })),
    on(Core.resetConnectionUrlToDefault, (state) => ({
      ...state,
      currentStatus: ConnectionStatus.TemporaryDisconnected,
      connectionConfig: { ...defaults },
    })),
  );
}

/**
 * Keyed by the action's type, which lets one case serve all four levels.
 */
const levels: Readonly<Record<string, LogLevel>> = {
  [Core.logsInfo.type]: 'info',
  [Core.logsDebug.type]: 'debug',
  [Core.logsWarn.type]: 'warn',
  [Core.logsError.type]: 'error',
};

/** Keeps the newest `cap` lines, the newest first. */
export function logsReducer(cap: number, now: () => number = Date.now) {
  // With a cap of 2, adding c to [b, a] gives [c, b, a], cut to [c, b]. A cap of zero or less is
  // caught beforehand, because `slice(0, -1)` would drop only the last line. Clearing returns this
  // same object.
  const initial: LogsState = { logs: [] };
  return createReducer(
    initial,
    on(Core.logsInfo, Core.logsDebug, Core.logsWarn, Core.logsError, (state, { type, content }) =>
      cap <= 0
        ? state
        : { logs: [{ content, level: levels[type] ?? 'info', time: now() }, ...state.logs].slice(0, cap) },
    ),
    on(Core.clearLogs, () => initial),
  );
}

const initialSession: SessionState = {
  loginResponse: null,
  identityResponse: null,
  appReady: false,
  appsFlyerInitialized: false,
};

/**
 * `applicationState` and `backendError` are absent from the initial state and stay undefined until
 * their actions arrive.
 */
export const sessionReducer = createReducer(
  initialSession,
  on(Core.sessionUpdate, (state, { authResponse }) => ({ ...state, loginResponse: authResponse })),
  on(Core.sessionIdentityUpdate, (state, { identityInfo }) => ({ ...state, identityResponse: identityInfo })),
  on(Core.appState, (state, { applicationState }) => ({ ...state, applicationState })),
  on(Core.backendErrorUpdate, (state, { error }) => ({ ...state, backendError: error })),
  on(Core.appReady, (state) => ({ ...state, appReady: true })),
  on(Core.updateAppsFlyerInit, (state, { status }) => ({ ...state, appsFlyerInitialized: status })),
);
