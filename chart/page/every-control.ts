import * as items from '../model/settings/defaults/items';

/** A section with an item of each type, to look at the controls of the dialogs. No indicator reads it. */
export const everyControl = items.section('Controls', {
  c0: items.color('rgba(41,116,204,0.7)'),
  c1: items.interval(14, 100),
  c2: items.width(2),
  c3: items.dash(4),
  c4: items.applyTo(),
  c5: items.flag('show', 1),
  c6: items.decimal('step', 0.02, [0.01, 1], 0.01, 2),
  c8: items.options('direction', 'ToUp', ['ToUp', 'ToDown', 'ToLeft', 'ToRight']),
  c7: items.wide(3, items.text()),
  c9: items.wide(3, items.memo('Text')),
  c11: items.alpha(0.3, { follows: 'controls/c0' }),
  c12: items.timeInterval(),
  c13: items.movingAverage(),
  c10: items.font('times new roman'),
});
