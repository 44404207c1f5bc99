/*
 * Checks offerOf and offered against one account type with three leverages, two position models
 * and two currencies.
 */
import type { AccountTypeInfo } from '@core/rest/wallet';
import { offerOf, offered } from './offers';

const pro: AccountTypeInfo = {
  account_type: 'ovx_pro',
  account_leverage: [10, 100, 50],
  account_position_model_options: ['netting', 'hedging'],
  account_currency: ['EUR', 'GBP'],
};

describe('what an account type offers', () => {
  it('is the largest leverage, and the choices in the order of the server', () => {
    expect(offerOf([pro], 'pro')).toEqual({
      leverage: 100,
      positionModels: ['netting', 'hedging'],
      currencies: ['EUR', 'GBP'],
    });
    // No account_type here holds both 'ovx' and 'invest'; toThrow is content with a part of the
    // message.
    expect(() => offerOf([pro], 'invest')).toThrow('no such account platform');
  });

  // USD is not on offer, so the first currency, EUR, comes back.
  it.each([
    ['GBP', 'GBP'],
    ['USD', 'EUR'],
  ])('makes of the wish for %s an account in %s', (wish, currency) => {
    expect(offered(wish, pro.account_currency)).toBe(currency);
  });
});
