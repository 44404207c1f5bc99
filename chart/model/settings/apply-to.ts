/** The series that an indicator, a line or an area follows, by the number that settings store. */
export const APPLY_TO = [
  { series: 'closeData', label: 'Close' },
  { series: 'openData', label: 'Open' },
  { series: 'highData', label: 'High' },
  { series: 'lowData', label: 'Low' },
  { series: 'hl2Data', label: 'HL/2' },
  { series: 'hlc3Data', label: 'HLC/3' },
  { series: 'hlcc4Data', label: 'HLCC/4' },
] as const;

export function applyToLabel(series: string): string {
  return APPLY_TO.find((price) => price.series === series)?.label ?? '';
}

/** How an average weighs its values. */
export enum MA {
  SMA,
  EMA,
}

/** When a running average begins anew. */
export enum TimeInterval {
  Session,
  Week,
  Month,
  Year,
}
