import type { PositionModel } from '@core/rest/codes';
import type { AccountTypeInfo } from '@core/rest/wallet';

export const ownAccountTypes = ['pro', 'invest'] as const;
export type OwnAccountType = (typeof ownAccountTypes)[number];

/** What an account of one type can be opened with. It always gets the largest leverage. */
export interface Offer {
  positionModels: readonly PositionModel[];
  currencies: readonly string[];
  leverage: number | undefined;
}

export function offerOf(infos: readonly AccountTypeInfo[], type: OwnAccountType): Offer {
  const info = infos.find(({ account_type }) => account_type.includes('ovx') && account_type.includes(type));
  if (!info) throw new Error('There is no such account platform and account type from API');
  return {
    positionModels: info.account_position_model_options.filter((name) =>
      ['hedging', 'netting'].includes(name),
    ),
    currencies: info.account_currency,
    leverage: info.account_leverage.length ? Math.max(...info.account_leverage) : undefined,
  };
}

/** The wish if it is on offer, or else the first value that is. */
export const offered = <Value>(wish: Value, values: readonly Value[]): Value =>
  values.includes(wish) ? wish : (values[0] ?? wish);

/** In the order in which they are shown. Without a figure, the type has a text of its own. */
const conditions: Record<string, Partial<Record<OwnAccountType, string>>> = {
  instruments: {},
  leverage: { invest: '1:1' },
  commission: { pro: '0 USD', invest: '0 USD' },
  spreads: {},
  'stop-out': { pro: '20%', invest: '50%' },
  'order-volume': {},
  'order-placement': { pro: '24/7', invest: '24/7' },
};

export const textsOf = (type: OwnAccountType) => `lk2.account.ovx.open.type.${type}`;

export const conditionsOf = (type: OwnAccountType) =>
  Object.entries(conditions).map(([name, figures]) => ({
    label: `lk2.account.open.type.more.conditions.${name}`,
    value: figures[type] ?? `${textsOf(type)}.more.conditions.${name}`,
  }));
