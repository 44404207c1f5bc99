/*
 * Binds the network tokens to the settings passed in and to the classes that do the work.
 */
import { type EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import type { AppEnvironment } from '@environments/app-environment';
import { NetworkManager } from './network-manager';
import { OpenapiNotificationService } from './openapi-connection';
import { INETWORK, OPENAPI_WS_CONFIG, OPENAPI_WS_NETWORK, WEBSOCKET } from './tokens';

/** The lines to both servers. The trading server's connects as soon as anything asks for `INETWORK`. */
export function provideCoreNetwork(
  connConfig: AppEnvironment['wsConn'],
  openApiConfig: AppEnvironment['openApi'],
): EnvironmentProviders {
  // `useExisting` gives the token the very instance that the class is injected as; `useClass`
  // would build another one beside it, with a state of its own.
  return makeEnvironmentProviders([
    { provide: WEBSOCKET, useValue: connConfig },
    { provide: OPENAPI_WS_CONFIG, useValue: openApiConfig },
    { provide: INETWORK, useExisting: NetworkManager },
    { provide: OPENAPI_WS_NETWORK, useExisting: OpenapiNotificationService },
  ]);
}
