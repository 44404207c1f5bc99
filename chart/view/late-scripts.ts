import type { Late } from '../ground/late-script';
import type * as Drawings from './drawings/main';
import type * as Dialogs from './settings/main';

/** What most charts never need, and ask for when they do. All charts of a page share these. */
export interface LateScripts {
  readonly dialogs: Late<typeof Dialogs>;
  readonly drawings: Late<typeof Drawings>;
}
