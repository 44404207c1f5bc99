import { InjectionToken } from '@angular/core';
import type { AppEnvironment } from '@environments/app-environment';
import type { CommandNetwork } from './command-network';
import type { OpenapiNotificationService } from './openapi-connection';

/** What every command service is built over. */
export const INETWORK = new InjectionToken<CommandNetwork>('inetwork');

/** Settings of the trading socket. */
export const WEBSOCKET = new InjectionToken<AppEnvironment['wsConn']>('websocket');

/** Settings of the personal area's notification socket. */
export const OPENAPI_WS_CONFIG = new InjectionToken<AppEnvironment['openApi']>('openapi-ws-config');

/** What the personal area pushes. */
export const OPENAPI_WS_NETWORK = new InjectionToken<OpenapiNotificationService>('openapiWsNetwork');
