import { shortOrderId } from './short-order-id';

it.each([
  ['3000000000000004567', '3004567'],
  ['50000000000000789', '005789'],
  ['1234', '01234'],
  ['42', '042'],
  ['123450000000000000000', '3450'],
])('shortens %s to %s', (id, short) => {
  expect(shortOrderId(id)).toBe(short);
});
