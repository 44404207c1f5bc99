/*
 * Asks the server for copy-trade dumps, ends them, and sends test messages. The commands name no
 * reply record, so the request classes here describe outgoing data alone.
 */
import { bool, text, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { command, commandService } from '../command-service';

/**
 * Shared by four dump commands: each lists limit, and the deal and transaction dumps list custom
 * as well.
 */
export class CopyTradeDumpRequest extends record({ limit: uint(1), custom: text(2), accountId: uint(3) }) {}

export class CopyTradeTestMessage extends record({
  exchangeName: text(1),
  declareExchange: bool(2),
  messageBody: text(3),
  delayMs: uint(4),
  count: uint(5),
}) {}

// prettier-ignore
export class CopyTradeDumpService extends commandService({
  copyTradeErrorDump: command(1550, CopyTradeDumpRequest, ['limit!']),
  copyTradeDealDump: command(1551, CopyTradeDumpRequest, ['limit!', 'custom']),
  copyTradeAccountDump: command(1552, CopyTradeDumpRequest, ['limit!']),
  copyTradeTransactionDump: command(1553, CopyTradeDumpRequest, ['limit!', 'custom']),
  copyTradeTerminateDumps: command(1554),
  copyTradeStatsSendTestMessage: command(1555, CopyTradeTestMessage, ['exchangeName!', 'declareExchange',
    'messageBody!', 'delayMs', 'count']),
}) {}
