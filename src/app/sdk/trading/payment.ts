import { bool, code, decimal, id, ids, int, list, text, texts, uint, uints } from '@core/codec/fields';
import { fieldNumbers, record } from '@core/codec/record';
import type { AccountType } from '../accounts/account';
import type { UpdateType } from './enums';
import { TagItem } from './tag-item';

/** Booked on an account outside trading: a dividend, say. */
export class Payment extends record({
  id: id(1),
  paymentType: code(2),
  accountId: uint(3),
  accountGroupId: id(4),
  instrument: text(5),
  /** In milliseconds. */
  time: uint(6),
  paymentPerStock: decimal(7),
  bookAPayment: decimal(10),
  bookBPayment: decimal(11),
  grossPayment: decimal(12),
  namespaceId: id(13),
  transactionId: uint(14),
  comment: text(15),
  currency: text(16),
  tags: texts(17),
  isNetting: bool(18),
  accountType: code<AccountType>(19),
  updateType: code<UpdateType>(63),
}) {}

export class PaymentFilter extends record({
  paymentType: code(1),
  accountId: uint(2),
  accountGroupId: id(3),
  instrument: text(4),
  timeGte: uint(5),
  timeLte: uint(6),
  accountGroupsIds: ids(7),
  accountIds: uints(8),
  accountType: code<AccountType>(9),
  namespaceId: id(10),
  tags: list(11, () => TagItem),
  paymentTypes: uints(12),
  instruments: texts(13),
  isNetting: bool(14),
  custom: text(59),
  /** A number of PaymentField, negative for descending order. */
  sortBy: int(60),
  take: uint(61),
  skip: uint(62),
}) {}

export const PaymentField = fieldNumbers(Payment);

/** The gains and the losses of a period: its total is the sum of the two. */
export class ProfitSums extends record({ positiveSum: decimal(1), negativeSum: decimal(2) }) {}
