import { type Deployment, appEnvironment, noOutsideServices } from './app-environment';

// The local broker listens one port above the app. A signed-in user's server has another name for the same
// machine, so that the move from one server to the other is real.
const port = Number(globalThis.location?.port || 4200) + 1;

/** A browser test tries the app with other keys by putting them into the page before it starts. */
const { deployment } = globalThis as { deployment?: Partial<Deployment> };

export const environment = appEnvironment({
  production: false,
  encrypted: false,
  guestServer: `127.0.0.1:${port}`,
  tradingServer: `localhost:${port}`,
  memberServer: `127.0.0.1:${port}`,
  ...noOutsideServices,
  captcha: { v3: '', v2: 'local-captcha', script: `http://127.0.0.1:${port}/captcha.js` },
  identityScript: `http://127.0.0.1:${port}/identity-sdk.js`,
  ...deployment,
});
