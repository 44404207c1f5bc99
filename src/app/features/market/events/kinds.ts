/*
 * Lists the event kinds on show and the header keys for each. ShownKind is derived from the array,
 * so a kind added there fails to compile until columnHeaders has it too.
 */
import { CorporateEventKind } from '@store/events/model';

const { DIVIDENDS, SPLITS, EARNINGS } = CorporateEventKind;

export const shownKinds = [DIVIDENDS, SPLITS, EARNINGS] as const;
export type ShownKind = (typeof shownKinds)[number];

/** What the value and the date of an event are called. */
export const columnHeaders: Record<ShownKind, { value?: string; date: string }> = {
  [DIVIDENDS]: { value: 'corp-events.list.header.amount', date: 'corp-events.list.header.ex-date' },
  [SPLITS]: { value: 'corp-events.list.header.ratio', date: 'corp-events.list.header.date' },
  [EARNINGS]: { date: 'corp-events.list.header.date' },
};
