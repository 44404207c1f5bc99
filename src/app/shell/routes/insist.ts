import type { Router } from '@angular/router';

/** Takes a step again when a dialog that has just opened, such as the offer of an update, has closed in its place. */
export async function insist(router: Router, step: () => Promise<boolean | null>): Promise<void> {
  const start = router.url;
  if ((await step()) === false && router.url === start) await step();
}
