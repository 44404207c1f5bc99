/** Loads the page anew. Without a network, which would leave the browser's error page, it waits for one. */
export function reloadOnline(page: Window): void {
  if (page.navigator.onLine) page.location.reload();
  else page.addEventListener('online', () => page.location.reload(), { once: true });
}
