/*
 * Prepares the dialogs and the drawings script as two `LateScript` objects that share one way of
 * loading files and one table of modules from the running engine.
 */
import * as constants from '../../ground/draw/constants';
import * as exceptions from '../../ground/errors/exceptions';
import * as localization from '../../ground/handlers/localization';
import { LateScript, type LentModules, type LoadFile } from '../../ground/late-script';
import * as logger from '../../ground/log/logger';
import * as page from '../../ground/page';
import type { LateScripts } from '../../view/late-scripts';

/**
 * Each key is the path under which a bundled script looks its module up, so a key that changes
 * here must change there too.
 */
const lent: LentModules = {
  'ground/page': page,
  'ground/log/logger': logger,
  'ground/draw/constants': constants,
  'ground/errors/exceptions': exceptions,
  'ground/handlers/localization': localization,
};

export function fetchedScripts(loadFile: LoadFile): LateScripts {
  return {
    dialogs: new LateScript('dialogs.js', loadFile, lent),
    drawings: new LateScript('drawings.js', loadFile, lent),
  };
}
