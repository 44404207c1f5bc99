/** The listening side of a chart, as far as the view calls it: its scrolls have to keep up with the bars. */
export interface ChartInput {
  /** All positions moved by `dx`. */
  shiftPositions(dx: number): void;
  /** Ends a scroll that goes on by itself. */
  stopMomentum(): void;
  /** Older bars came: a glide ends, a drag goes on from where the pointer is. */
  restartScroll(): void;
  animateScroll(from: number, to: number): void;
  setZoomHandler(handler: ((visibleBars: number) => void) | null): void;
  destroy(): void;
}
