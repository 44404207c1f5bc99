/*
 * Drives the scroller with a made-up target and a clock that only the helpers move, so no real
 * timer or browser frame takes part. A drag feeds it pointer events 10 ms apart, and run then
 * plays frames of 16 ms until no further one is requested. The helpers share one clock, so their
 * order matters. The bars follow the pointer: moving it to the right lowers the position.
 */
import { MouseButton, type MotionEvent } from '../../ground/motion-event';
import { InputScroller } from './input-scroller';

/** A chart of bars 10 px wide, of which 5000 px can be scrolled. */
function chart(position: number) {
  let frame = false;
  const target = {
    position,
    maxScroll: 5000,
    // Clamps like a chart that ends at both sides. The scroller notices an end by reading the
    // position back and finding another than it asked for.
    scrollTo: (wanted: number) => void (target.position = Math.min(Math.max(wanted, 0), 5000)),
    wholeBarAt: (wanted: number) => Math.round(wanted / 10) * 10,
  };
  const scroller = new InputScroller(target, () => (frame = true));
  let time = 0;
  // Takes the time at the moment of the call, so the clock has to be moved on before an event is
  // built.
  const at = (x: number, y = 0): MotionEvent => ({
    isTouch: false,
    button: MouseButton.LEFT,
    pinchDistance: 0,
    pointers: [{ id: 0, x, y }],
    clientX: x,
    clientY: y,
    x,
    y,
    time,
  });
  return {
    target,
    scroller,
    at,
    /** Moves the mouse, 10 ms a place. */
    drag(...places: [x: number, y?: number][]) {
      const [[x, y]] = places;
      scroller.onDragStart(at(x, y));
      for (const place of places.slice(1)) {
        time += 10;
        scroller.onDragMove(at(...place));
      }
    },
    release: (x: number, wait = 0) => {
      time += wait;
      scroller.onDragEnd(at(x));
    },
    /** Where the chart stands in each frame until it rests. */
    run() {
      const positions: number[] = [];
      while (frame) {
        // Cleared before the call, so that a request made within advance keeps the loop going.
        frame = false;
        time += 16;
        scroller.advance(time);
        positions.push(target.position);
      }
      return positions;
    },
  };
}

describe('a drag', () => {
  // The slop is 5 px here. Sideways, the press gives an origin of 2000, and the slop makes it
  // 2005; at 26 that leaves 1979. In the last case the first move is steeper than wide, which ends
  // the drag, so the 90 does nothing.
  it.each([
    ['within 5 px', [[0], [4, 3]], 2000],
    ['sideways', [[0], [6, 2], [26, 2]], 1979],
    ['up or down', [[0], [2, 6], [90, 6]], 2000],
  ] as [string, [number, number?][], number][])('%s', (_, places, position) => {
    const { drag, target } = chart(2000);
    drag(...places);
    expect(target.position).toBe(position);
  });

  it('sets out from where the chart is, and turns at once at its end', () => {
    const { drag, target } = chart(20);
    drag([100], [106]);
    expect(target.position).toBe(19);
    // From 19 the origin becomes 124, and 200 asks for -76. The target stops at 0 and the origin
    // is moved to 200, so 190 gives 10 at once. Without that shift it would still ask for -66.
    drag([100], [200], [190]);
    expect(target.position).toBe(10);
  });

  it('goes on over the same bars when older ones come while it moves', () => {
    const { drag, scroller, target, at } = chart(100);
    drag([100], [150]);
    const { scrollTo, position } = target;
    // Older bars arrive in the middle of a scroll, once. The first move asks for 45 and ends at
    // 3045 with the origin shifted alike, so the next one reaches 3035.
    vi.spyOn(target, 'scrollTo').mockImplementationOnce((wanted) => {
      scrollTo(wanted);
      target.position += 3000;
      scroller.shiftPositions(3000);
    });
    for (const x of [160, 170]) scroller.onDragMove(at(x));
    expect(target.position).toBe(position + 3000 - 20);
  });
});

describe('a thrown chart', () => {
  it('slows down to a halt on a whole bar, without a jump', () => {
    const { drag, release, run } = chart(4000);
    drag([0], [20], [40], [60]);
    release(60);
    const positions = run();
    const steps = positions.slice(1).map((position, i) => positions[i]! - position);
    expect(steps[0]).toBeGreaterThan(20);
    // a pixel is what rounding may add
    expect(steps.filter((step, i) => step > (steps[i - 1] ?? step) + 1)).toEqual([]);
    expect(steps.at(-1)).toBeLessThanOrEqual(1);
  });

  it.each([0, 5000])('ends at the end of the bars (%i)', (end) => {
    // Starts 300 px from the end in question, at 300 or 4700, and throws towards it.
    const { drag, release, run, target } = chart(Math.abs(end - 300));
    const direction = end ? -1 : 1;
    drag([0], [direction * 40], [direction * 80]);
    release(0);
    run();
    expect(target.position).toBe(end);
  });

  it('only rests when the pointer did before the release', () => {
    const { drag, release, run, target } = chart(4000);
    drag([0], [20], [43]);
    // Waiting 200 ms is longer than the 80 that count as a rest, so no speed is left. The drag
    // ended at 3962, and the nearest whole bar is at 3960.
    release(43, 200);
    run();
    expect(target.position).toBe(3960);
  });

  it('is stopped by a press, whose click the page does not get', () => {
    const { drag, release, scroller, at, target } = chart(4000);
    drag([0], [40], [80]);
    release(80);
    scroller.advance(50);
    const { position } = target;
    expect(scroller.isGliding).toBe(true);
    scroller.onDragStart(at(500));
    scroller.advance(100);
    expect(target.position).toBe(position);
    // The press was at 500 and at 20 ms. A click counts as its own within 25 px each way and 2500
    // ms: 30 px is too far, and 2980 ms too late.
    expect(scroller.swallowsClick(520, 20, 2000)).toBe(true);
    expect(scroller.swallowsClick(530, 0, 2000)).toBe(false);
    expect(scroller.swallowsClick(500, 0, 3000)).toBe(false);
  });
});

it('travels to a bar in a quarter of a second', () => {
  const { scroller, run } = chart(0);
  scroller.scrollFrom(0, 500);
  const positions = run();
  expect(positions.at(-1)).toBe(500);
  // The first frame only sets the start, so a quarter of a second takes 17 frames, or 272 ms.
  expect(positions.length * 16).toBeLessThan(290);
  // The sixth frame is 80 ms into the way: an even pace over 250 ms gives 0.32 of 500, and a
  // precision of -1 allows less than 5 px either way.
  expect(positions[5]).toBeCloseTo(160, -1);
});
