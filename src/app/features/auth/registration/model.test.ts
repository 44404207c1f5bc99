/*
 * Checks the pure functions of the model with tables of input and expected result: the refusal of
 * a server reply, the jurisdiction chosen at the start, the request body and the welcome texts.
 */
import {
  JurisdictionUnavailableError,
  UnexpectedError,
  UnsupportedCountryError,
} from '@core/errors/user-facing-error';
import { flawOf, preselected, requestOf, welcomeTexts } from './model';
import { expect, it } from 'vitest';

/**
 * A default stands in for undefined but not for null: offer('bz', null) keeps show at null, so
 * neither of its flags is set.
 */
const offer = (alias: string, show: boolean | null = true, selected: boolean | null = null) => ({
  alias,
  show,
  selected,
});

it.each([
  [null, [offer('bz')], UnexpectedError],
  ['de', [], UnsupportedCountryError],
  ['de', [offer('bz'), offer('cy')], JurisdictionUnavailableError],
  ['de', [offer('bz', null)], UnexpectedError],
])('builds no form for %s with %j', (country, offers, error) => {
  expect(flawOf(country, offers)?.[1]).toBeInstanceOf(error);
});

// In the first row bz is selected but hidden, so sc wins as the single shown offer.
it.each([
  [[offer('bz', false, true), offer('sc')], 'sc'],
  [[offer('bz'), offer('sc')], ''],
  [[offer('bz'), offer('sc', true, true)], 'sc'],
])('preselects of %j "%s"', (offers, alias) => {
  expect(preselected(offers)).toBe(alias);
});

// toMatchObject compares just the listed keys, so the rest of the request may differ.
it.each([
  [undefined, '123', { phone: '+123', showCountrySelection: false }],
  [undefined, '+123', { phone: '+123' }],
  [{ country: 'at', code: '43' }, '123', { phone: '123', phoneCode: '43', countryCode: 'at' }],
])('sends the number of %j, %s', (country, phone, sent) => {
  const person = { jurisdiction: 'bz', email: 'a@b.cd', fname: 'A', lname: 'B', agent_id: '' };
  const request = requestOf({ ...person, country, phone, flags: { terms: true, news: false } });
  expect(request).toMatchObject({ ...sent, agreements: ['terms'] });
});

it.each([
  [{ la: { text: 'own' }, default: { text: 'common' } }, 'own'],
  [{ default: { text: 'common' } }, 'common'],
  [undefined, 'components.register.welcome.text'],
])('welcomes by %j', (setting, text) => {
  expect(welcomeTexts(setting, 'la').text).toBe(text);
});
