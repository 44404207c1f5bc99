import type { ConnectionStatus, ConnectivityIssue } from './connection-status';

export interface InstrumentFeed {
  symbol: string;
  /** The feed whose quotes are shown; -1 when none is chosen. */
  feedId: number;
}

export interface CommonState {
  activeInstrument: InstrumentFeed | null;
  currentLocale: string | null;
  captchaMode: 'unknown' | 'enabled' | 'disabled';
}

/** Of the next socket to the trading server. */
export interface SocketSettings {
  url: string;
}

export interface ConnectionState {
  currentStatus: ConnectionStatus;
  connectivityHealthState: ConnectivityIssue;
  connectionConfig: SocketSettings;
}

export type LogLevel = 'info' | 'debug' | 'warn' | 'error';

export interface LogRecord {
  content: unknown;
  level: LogLevel;
  /** Milliseconds. */
  time: number;
}

export interface LogsState {
  logs: readonly LogRecord[];
}

export interface IdentityInfo {
  login: string;
  isGuest: boolean;
  shouldShowGuest: boolean;
  isLK2: boolean;
}

/** The login answer as far as screens read it; the state keeps the whole record. */
export interface LoginResponse {
  readonly login: string | null;
  readonly isGuest: boolean | null;
  readonly timezone: number | null;
  readonly jurisdiction: string | null;
  readonly deviceId: string | null;
  readonly rememberMe: boolean | null;
}

export type ApplicationState = 'active' | 'background';

/** No value, null and absent, means nobody is logged in. */
export interface SessionState {
  loginResponse: LoginResponse | null | undefined;
  identityResponse: IdentityInfo | null | undefined;
  /** Absent until the app has been paused or resumed once. */
  applicationState?: ApplicationState;
  appReady: boolean;
  appsFlyerInitialized: boolean;
  backendError?: unknown;
}
