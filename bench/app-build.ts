import { buildApp } from '../tools/build-app';

let folder: Promise<string> | undefined;

/** The folder of the app as it goes to its clients, but for the local broker. Built once for all benches. */
export const builtApp = (): Promise<string> => (folder ??= buildApp('local-optimized', 'ignore'));
