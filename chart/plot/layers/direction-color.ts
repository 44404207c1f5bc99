/** How legends show that a value went up or down. */
export function directionColor(up: boolean): string {
  return up ? '#2974CC' : '#e8494d';
}

/**
 * The colour of each value that a legend shows. Under the crosshair it tells the way from the bar before, else the way
 * from the value shown last.
 */
export function directionColors(hasCrosshair: () => boolean): (value: number, before: number) => string {
  let shown = NaN;
  let color = 'grey';
  return (value, before) => {
    if (hasCrosshair()) return Number.isNaN(before) ? 'grey' : directionColor(value >= before);
    if (!Number.isNaN(shown) && value !== shown) color = directionColor(value > shown);
    shown = value;
    return color;
  };
}
