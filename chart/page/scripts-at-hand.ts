import { atHand } from '../ground/late-script';
import * as drawings from '../view/drawings/main';
import type { LateScripts } from '../view/late-scripts';
import * as dialogs from '../view/settings/main';

/** The late scripts for a page without a loader, and for tests. */
export const scriptsAtHand: LateScripts = {
  dialogs: atHand(dialogs),
  drawings: atHand(drawings),
};
