import { code, double, text, uint } from '@core/codec/fields';
import { pick, record } from '@core/codec/record';
import type { UpdateType } from '../trading/enums';

export class Currency extends record({
  name: text(1),
  description: text(2),
  decimals: uint(3),
  lastUpdateTime: uint(4),
  updateType: uint<UpdateType>(63),
}) {}

export class CurrencyInfo extends record(pick(Currency.fields, 'name', 'description', 'decimals')) {}

/** Converts an amount of the first currency into the second. */
export class CurrencyRate extends record({
  name1: text(1),
  name2: text(2),
  /** For buy deals. */
  bid: double(3),
  /** For sell deals. */
  ask: double(4),
  date: uint(5),
  mode: code(6),
  enabled: uint(9),
  rawBid: double(10),
  rawAsk: double(11),
  updateType: uint<UpdateType>(63),
}) {}
