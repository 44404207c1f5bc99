/** The platform code of a page, which opens its orders elsewhere. */
const PAGE = 1;

const plus =
  'data:image/svg+xml,' +
  encodeURIComponent(
    '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><path d="M4 0h1v9H4zM0 4h9v1H0z" fill="#fff"/></svg>',
  );

let picture: HTMLImageElement | undefined;

/** Marks the place beside the crosshair's price from which a terminal opens an order. */
export function orderIcon(platform: number): HTMLImageElement | null {
  if (platform === PAGE) return null;
  picture ??= Object.assign(new Image(), { src: plus });
  return picture.complete ? picture : null;
}
