import { startBroker } from '../../broker/broker';
import { test as base } from '../support/fixtures';
import { SECOND } from './acts';

/** The broker's clock stands still between two acts, so a figure that differs is a wrong one. */
export const test = base.extend({
  broker: async ({ appPort }, use) => {
    const controls = await startBroker({ port: appPort + 1, time: Date.now(), pace: SECOND });
    const never = () => Promise.reject(new Error('This broker stays'));
    await use({ controls, start: never, stop: never });
    await controls.close();
  },
});
