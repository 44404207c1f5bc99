/** The value of a style variable on the page's root, as canvases need it. */
export function readCssVariable(window: Window, name: string): string | undefined {
  return window.getComputedStyle(window.document.documentElement).getPropertyValue(name).trim() || undefined;
}
