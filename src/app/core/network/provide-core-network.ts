import { type EnvironmentProviders, makeEnvironmentProviders } from '@angular/core';
import type { AppEnvironment } from '@environments/app-environment';
import { NetworkManager } from './network-manager';
import { INETWORK, OPENAPI_WS_CONFIG, WEBSOCKET } from './tokens';

/** The line to the trading server. It connects as soon as anything asks for `INETWORK`. */
export function provideCoreNetwork(
  connConfig: AppEnvironment['wsConn'],
  openApiConfig: AppEnvironment['openApi'],
): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: WEBSOCKET, useValue: connConfig },
    { provide: OPENAPI_WS_CONFIG, useValue: openApiConfig },
    { provide: INETWORK, useExisting: NetworkManager },
  ]);
}
