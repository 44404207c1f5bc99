import { startBroker } from '../../broker/broker';
import { test as base } from '../support/fixtures';
import { SECOND } from './acts';

/** The broker's clock stands still between two acts, so a figure that differs is a wrong one. */
export const test = base.extend({
  broker: async ({ appPort }, use) => {
    const time = Date.now();
    const begin = () => startBroker({ port: appPort + 1, time, pace: SECOND });
    let controls = await begin();
    await use({
      start: async () => void (controls = await begin()),
      stop: () => controls.close(),
      get controls() {
        return controls;
      },
    });
    await controls.close();
  },
});
