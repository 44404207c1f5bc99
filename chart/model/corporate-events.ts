import type { ShownEvent } from '../api';
import type { ValueWithDigits } from '../ground/format/numbers';

export enum HistoryTableItemType {
  Dividend,
  Split,
  Earning,
  Ticker,
}

export enum EarningEventStatus {
  Error,
  Estimated,
  Confirmed,
}

export enum EarningEventType {
  FirstQuarter = 7,
  SecondQuarter,
  ThirdQuarter,
  FourthQuarter,
}

/** A dividend, a split or an earnings report. Whole numbers of 64 bits are decimal texts. */
export interface CorporateEventTableItem {
  readonly kind: HistoryTableItemType;
  /** 24 hexadecimal digits. */
  readonly id?: string;
  /** Milliseconds since 1970. */
  readonly date?: number;
  readonly symbol?: string;
  readonly datasourceId?: string;
  readonly feedId?: string;
  readonly country?: string;
  readonly description?: string;
  readonly instrumentEnabled?: boolean;

  // of a dividend
  readonly amount?: ValueWithDigits;
  readonly currency?: string;
  readonly isProcessed?: boolean;
  readonly type?: string;
  readonly processingAllowed?: boolean;
  readonly comment?: string;
  readonly region?: string;

  // of a split
  readonly ratioFrom?: number;
  readonly ratioTo?: number;
  readonly sourceJson?: string;

  // of an earnings report
  readonly eventTime?: string;
  readonly eventStatus?: EarningEventStatus;
  readonly eventType?: EarningEventType;
  readonly eventFiscalYear?: string;
  readonly dateOfUpdateInProvider?: string;
}

export interface CorporateChartEvents {
  readonly items: readonly CorporateEventTableItem[];
  readonly dividendLabel: string;
  readonly earningsLabel: string;
  readonly splitLabel: string;
}

/** The events of the chart's instrument, and who hears when one of them is tapped. */
export class CorporateEventStorage {
  private events: CorporateChartEvents = { items: [], dividendLabel: '', earningsLabel: '', splitLabel: '' };
  private showHandler: ((event: ShownEvent) => void) | null = null;

  constructor(private readonly onChange: () => void) {}

  get current(): CorporateChartEvents {
    return this.events;
  }

  setCorporateEvents(events: CorporateChartEvents): void {
    this.events = events;
    this.onChange();
  }

  setEventShowHandler(handler: ((event: ShownEvent) => void) | null): void {
    this.showHandler = handler;
  }

  show(event: ShownEvent): void {
    this.showHandler?.(event);
  }
}
