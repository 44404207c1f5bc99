import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { applySettings } from './edits';
import { projects } from './settings';

// Makes the Android and the iOS project around the built app, or brings them up to date.
for (const { platform, settings, afterSync } of projects) {
  const cap = (command: string) => execFileSync('cap', [command, platform], { stdio: 'inherit' });
  if (!existsSync(platform)) cap('add');
  applySettings(platform, settings);
  cap('sync');
  applySettings(platform, afterSync);
}
