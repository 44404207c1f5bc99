/*
 * Pins down the rules of the chat's model with tables: which logins get an id, and which origins
 * count.
 */
import { chatUserId, isChatOrigin } from './model';

it.each([
  ['trvx-10021', 'EU', 'auth-10021-eu'],
  ['trvx-100-21', 'BZ', 'auth-100-21-bz'],
  ['guest-1', 'EU', ''],
  ['10021', 'EU', ''],
  ['trvx-10021', '', ''],
])('%s of %s is "%s" to the chat', (login, jurisdiction, id) => {
  expect(chatUserId(login, jurisdiction)).toBe(id);
});

// 'evilchat.example' ends with the domain's letters but lacks the dot before them, so it is no
// subdomain.
it.each([
  ['https://chat.example', true],
  ['https://frame.chat.example', true],
  ['http://chat.example', false],
  ['https://evilchat.example', false],
  ['https://chat.example.evil.example', false],
  ['null', false],
])('a message from %s counts: %s', (origin, counts) => {
  expect(isChatOrigin(origin, 'chat.example')).toBe(counts);
});
