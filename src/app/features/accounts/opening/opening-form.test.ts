/*
 * Checks how the values of the opening form follow from a chosen kind of account and from the
 * details that the server answers with. The helpers return only the values to change, so the tests
 * lay the result over a full form value, or hand it to the real form with take, and look at the
 * merged outcome.
 */
import { staticUrls } from '@environments/static-urls';
import { AccountKind, PositionAccountingModel } from '../account-types';
import { AccountRealForm } from './account-real-form';
import { accountsConfig } from './accounts-config';
import {
  type AccountPreset,
  type FormDetails,
  emptyForm,
  iskDocuments,
  valuesForFirstDetails,
  valuesForKind,
  valuesForNewDetails,
} from './opening-form';

const { Margin, Cash, ISK } = AccountKind;
const { Netting, Hedging } = PositionAccountingModel;
/**
 * The answer that the cases start from. A case overrides just the fields it is about, so a change
 * here shifts the expected values of several tables below.
 */
const details: FormDetails = {
  accountJurisdiction: 'bz',
  accountCurrency: 'USD',
  accountLeverage: '50',
  accountReferralFlag: true,
  accountRisks: '',
  leverages: { 20: '1:20', 50: '1:50' },
  currencies: ['USD', 'EUR'],
  accountOrigin: 'pro',
  accountTypeCategory: 'default',
  cashRequired: true,
  iskRequired: true,
  isAgreeSwapFreeAccount: false,
};

// Hedging is chosen first in each row, so the Netting of the ISK row proves that the kind
// overrides it. That row is invalid because none of its agreements has been accepted yet.
it.each([
  [Margin, '20', 'default', Hedging, true],
  [Cash, '11111', 'default', Hedging, true],
  [ISK, '1', 'investment_saving_account', Netting, false],
])('choosing %s', (kind, leverage, accountTypeCategory, positionAccountingModel, isValid) => {
  const form = new AccountRealForm();
  form.take({ currency: 'USD', positionAccountingModel: Hedging, accountType: kind });
  form.take(valuesForKind(kind, accountsConfig));
  expect(form.getRawValue()).toMatchObject({ leverage, accountTypeCategory, positionAccountingModel });
  expect(form.valid).toBe(isValid);
});

it('asks for the agreements anew when the client comes back to ISK', () => {
  const form = new AccountRealForm();
  form.take({ currency: 'EUR', accountType: ISK, ...valuesForKind(ISK, accountsConfig) });
  form.controls.flags.setValue({ 'flag-info': true, 'flag-terms': true, 'tax-residency': true });
  expect(form.valid).toBe(true);
  // Leaving ISK and returning must clear the three flags set above. Without that the form would be
  // valid again at once.
  form.take({ accountType: Cash });
  form.take({ accountType: ISK });
  expect(form.valid).toBe(false);
});

// The text comes from the listed leverages if the key is there. "30" is not listed, so it becomes
// "1:30", while "1:1" is first stripped to "1" and so does not turn into "1:1:1". In the last row
// the kind is fixed, so the cash leverage cannot switch it and Margin falls back to "20".
it.each([
  ['50', false, Margin, '50', '1:50'],
  [null, false, Margin, '20', '1:20'],
  ['1:1', false, Margin, '1:1', '1:1'],
  ['30', false, Margin, '30', '1:30'],
  ['11111', false, Cash, '11111', ''],
  ['11111', true, Margin, '20', '1:20'],
])(
  'the first details with the leverage %s, the kind being fixed: %s',
  (accountLeverage, accountTypeDisabled, accountType, leverage, leverageText) => {
    const value = { ...emptyForm, accountTypeDisabled };
    const taken = valuesForFirstDetails(value, { ...details, accountLeverage }, accountsConfig);
    expect({ ...value, ...taken }).toMatchObject({
      accountType,
      leverage,
      leverageText,
      leverageRequired: accountType === Margin,
    });
  },
);

// Columns are the title, what the client has chosen, what differs in the answer and what must come
// out. The kind is Margin unless a row says otherwise, as emptyForm has it.
it.each<[string, AccountPreset, Partial<FormDetails>, AccountPreset]>([
  ['keep a currency on offer', { currency: 'EUR' }, {}, { currency: 'EUR' }],
  ['replace one that is not', { currency: 'GBP' }, {}, { currency: 'USD' }],
  ['correct a listed leverage', { leverage: '20' }, {}, { leverage: '50', leverageText: '1:50' }],
  [
    'keep one where cash is preselected',
    { leverage: '20' },
    { accountLeverage: '11111' },
    { leverage: '20' },
  ],
  ['leave that of ISK', { leverage: '1', accountType: ISK }, {}, { leverage: '1' }],
  ['leave that of cash', { leverage: '20', accountType: Cash }, {}, { leverage: '20' }],
  ['keep the agent', { agent_id: 'a7' }, {}, { agent_id: 'a7' }],
  [
    'drop an agent that is no longer asked for',
    { agent_id: 'a7', agentReferralFlag: true },
    { accountReferralFlag: false },
    { agent_id: '', agentReferralFlag: false },
  ],
])('new details %s', (_, chosen, answer, expected) => {
  const value = { ...emptyForm, ...chosen };
  const taken = valuesForNewDetails(value, { ...details, ...answer }, accountsConfig);
  expect({ ...value, ...taken }).toMatchObject(expected);
});

// "sv" is looked up as "SE". A language without an address of its own gets DEFAULT, as "de" does
// in "bz" and "sv" in "ba".
it.each([
  ['bz', 'sv', staticUrls.createRealAccountIskTerm1['SE']],
  ['bz', 'de', staticUrls.createRealAccountIskTerm1.DEFAULT],
  ['ba', 'sv', staticUrls.createRealAccountIskTermBa1.DEFAULT],
])('the ISK terms in %s for the language %s', (jurisdiction, locale, address) => {
  expect(iskDocuments(staticUrls, jurisdiction, locale)[0]).toBe(address);
});
