/*
 * Defines the events that the core state and its listeners exchange through the store. Each
 * creator joins a type text with a typed payload, and dispatching the result hands it to the
 * reducers and to whoever listens for that type. Some have a case in the core reducers and change
 * the state; others, such as `clientReady`, have none there and serve as signals. The text is the
 * action's identity, so two creators with the same text would set off the same cases.
 */
import { createAction, props } from '@ngrx/store';
import type { ConnectionStatus, ConnectivityIssue } from './connection-status';
import type { ApplicationState, IdentityInfo, InstrumentFeed, LoginResponse } from './state';

/** The signal on which nearly every feature subscribes its notifications and loads its data, after each login. */
export const clientReady = createAction(
  // spelt so: others match the text
  '[Core] client loggend in and ready',
  props<{ isGuest: boolean; login: string; hostname: string }>(),
);
export const openApiAuthenticated = createAction('[Core] bearer token set');
export const appError = createAction('[Core] app error', props<{ error: unknown }>());
export const appState = createAction('[Core] app state', props<{ applicationState: ApplicationState }>());
/**
 * Has no case in the core reducers, so dispatching it leaves their state as it was.
 */
export const nothingToDo = createAction('[Core] nothing to do');
/**
 * The reducer copies the common state but keeps the same instrument object. A selection of the
 * whole state emits again; one of the instrument alone sees no change.
 */
export const refreshActiveInstrument = createAction('[Core] refresh active instrument');
export const updateActiveInstrument = createAction(
  '[Core] update active instrument',
  props<{ instrumentFeed: InstrumentFeed }>(),
);
/**
 * Takes effect only while no instrument is active, so it can't displace one that was set earlier.
 * `updateActiveInstrument` replaces it in any case.
 */
export const setActiveInstrumentOnStartup = createAction(
  '[Core] set active instrument on startup',
  props<{ instrumentFeed: InstrumentFeed }>(),
);
export const updateActiveInstrumentWithDatasource = createAction(
  '[Core] update active instrument with datasource instead of feed',
  props<{ instrumentDS: { symbol: string; datasourceId: number } }>(),
);
/**
 * Changes the feed of the active instrument and keeps its other fields; with no active instrument,
 * null stays null.
 */
export const updateActiveFeed = createAction('[Core] update active feed', props<{ feedId: number }>());
export const updateCurrentLocale = createAction(
  '[Core] update current locale',
  props<{ localeId: string }>(),
);
export const appUpdateForce = createAction('[Core] add update force', props<{ protocolId: number }>());
export const appUpdateCheckOnLogin = createAction(
  '[Auth] app update check protocols on login',
  props<{ protocolId: number }>(),
);
export const appUpdateCheckOnNtf = createAction(
  '[Core] app update check protocols on ntf',
  props<{ protocolId: number }>(),
);

export const setServerUserSessionLocale = createAction(
  '[Common] set server user session locale',
  props<{ locale: string }>(),
);
export const notifyAboutServerLocaleUpdate = createAction(
  '[Common] notify about server user session locale update',
  props<{ locale: string }>(),
);
export const updateCaptchaMode = createAction(
  '[Common] update captcha mode',
  props<{ mode: 'enabled' | 'disabled' }>(),
);

/**
 * Changes the status alone. The two actions for the URL below set a status as well.
 */
export const updateConnectionState = createAction(
  '[Connection] update',
  props<{ status: ConnectionStatus }>(),
);
export const updateConnectivityHealthState = createAction(
  '[Connectivity] update',
  props<{ state: ConnectivityIssue }>(),
);
/** `url` is a host, without scheme. */
export const updateNextConnectionUrl = createAction(
  '[Connectivity] update next connection url',
  props<{ url: string }>(),
);
export const resetConnectionUrlToDefault = createAction('[Connectivity] reset conn url to default');

/**
 * The four log actions share one payload because a single reducer case handles them and takes the
 * level from the type. A new level needs an entry in the reducer's table and in that case.
 */
export const logsInfo = createAction('[Logs] info', props<{ content: unknown }>());
export const logsDebug = createAction('[Logs] debug', props<{ content: unknown }>());
export const logsWarn = createAction('[Logs] warn', props<{ content: unknown }>());
export const logsError = createAction('[Logs] error', props<{ content: unknown }>());
export const clearLogs = createAction('[Logs] clear');

/**
 * Null means that nobody is logged in. The streams of CoreStoreService filter it out, so their
 * subscribers don't hear of a logout through them.
 */
export const sessionUpdate = createAction(
  '[Session] Token Login Response',
  props<{ authResponse: LoginResponse | null | undefined }>(),
);
export const sessionIdentityUpdate = createAction(
  '[Session] Identity Response',
  props<{ identityInfo: IdentityInfo | null | undefined }>(),
);
/**
 * Dispatched without `error`, it clears the one that was stored.
 */
export const backendErrorUpdate = createAction(
  '[Session] Update Backend Error',
  props<{ error?: unknown }>(),
);
export const updateAppsFlyerInit = createAction(
  '[Session] Update AppsFlyer Init',
  props<{ status: boolean }>(),
);

export const appInitStarted = createAction('[App] app init started effect');
export const appInitFinished = createAction('[App] app init finished effect');
export const onboardingShown = createAction('[App] onboarding shown');
/**
 * Sets a flag that no core action takes back.
 */
export const appReady = createAction('[App] app ready');
export const updateUserAttPolicy = createAction(
  '[App] update user att policy',
  props<{ login: string; isGuest: boolean }>(),
);
