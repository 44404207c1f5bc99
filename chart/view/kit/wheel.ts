type Wheel = Pick<WheelEvent, 'detail' | 'deltaY' | 'wheelDelta'>;

/** Pixels a unit of the wheel. */
const WHEEL_STEP = 120;

function wheelDeltaOf({ wheelDelta, deltaY }: Wheel): number {
  return wheelDelta ?? -deltaY;
}

export function isWheelUp(event: Wheel): boolean {
  return (event.detail ? -event.detail : wheelDeltaOf(event)) > 0;
}

/** How far down a turn of the wheel scrolls. Browsers differ in what a notch is, so large deltas are flattened. */
export function wheelStep(event: Wheel): number {
  const { detail } = event;
  const delta = wheelDeltaOf(event);
  let units = delta / 120;
  if (detail) units = delta ? detail ** 2 / delta : -detail / 1.35;
  if (Math.abs(units) >= 1) units = (Math.sign(units) * (units ** 2 + 224)) / 225;
  return Math.trunc(-Math.min(Math.max(units / 2, -1), 1) * WHEEL_STEP);
}
