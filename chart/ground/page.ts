/** The loader leaves itself on the engine's frame before the engine's first line runs. There is none in tests. */
const { __ombrixJS: loader } = globalThis as { __ombrixJS?: { readonly window: typeof globalThis } | null };

/**
 * The page that the engine serves. The engine itself runs in a hidden frame of that page, whose own document
 * nobody sees; so the build puts the names below in place of the frame's globals wherever the engine's code
 * uses them.
 */
export const page: typeof globalThis = loader?.window ?? globalThis;

const { document, navigator, console, performance, Image, getComputedStyle } = page;
const { requestAnimationFrame, cancelAnimationFrame } = page;
const { setTimeout, clearTimeout, setInterval, clearInterval } = page;

export { page as window, document, navigator, console, performance, Image, getComputedStyle };
export { requestAnimationFrame, cancelAnimationFrame };
export { setTimeout, clearTimeout, setInterval, clearInterval };
