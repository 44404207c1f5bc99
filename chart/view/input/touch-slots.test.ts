/*
 * Checks that a freed slot goes to the next new finger while the others keep theirs.
 */
import { TouchSlots } from './touch-slots';

it('numbers fingers anew only when they are gone', () => {
  const slots = new TouchSlots();
  expect([71, 72, 73].map((finger) => slots.slotOf(finger))).toEqual([0, 1, 2]);
  slots.free(72);
  expect([73, 71, 99].map((finger) => slots.slotOf(finger))).toEqual([2, 0, 1]);
});
