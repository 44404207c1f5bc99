/*
 * Reads the activity log through one command: a filter over times, actions, a namespace and
 * key-value pairs goes out, and ActivityLogList, which holds entries of time, action and text, is
 * named for the reply.
 */
import { code, id, list, text, texts, uint, uints } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { command, commandService } from '../command-service';

/**
 * ActivityLogKeyValue is declared further down, so keyValues reaches it through a function. Naming
 * the class directly would throw a ReferenceError while this class is being set up.
 */
export class ActivityLogFilter extends record({
  fromTime: uint(1),
  toTime: uint(2),
  action: uints(3),
  namespace: id(4),
  keyValues: list(5, () => ActivityLogKeyValue),
  tags: texts(6),
  custom: text(59),
}) {}

export class ActivityLogKeyValue extends record({ key: code(1), values: list(2, () => ActivityLogValue) }) {}
export class ActivityLogValue extends record({ value: text(1) }) {}
export class ActivityLogEntry extends record({ time: uint(1), action: code(2), description: text(3) }) {}
export class ActivityLogList extends record({ logs: list(1, () => ActivityLogEntry) }) {}

// prettier-ignore
export class ActivityLogService extends commandService({
  activitylogGet: command(1350, ActivityLogFilter, ['fromTime', 'toTime', 'action', 'namespace', 'keyValues'],
    [ActivityLogList]),
}) {}
