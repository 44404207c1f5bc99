import { ModalSize } from '@ui/modal/modal-options';

export type OptionValue = string | number;

/** One choice: a picture, a colour or, with neither of them, its label. */
export interface Option {
  readonly value: OptionValue;
  /** Also what a screen reader calls a picture or a colour. */
  readonly label: string;
  readonly color?: string;
  /** Names of common icons: as it is, and while it is the chosen one. */
  readonly src?: string;
  readonly activeSrc?: string;
}

const pictures = (name: string, labels: Readonly<Record<string, number>>): readonly Option[] =>
  Object.entries(labels).map(([label, value]) => ({
    value,
    label,
    src: `${name}-${value}`,
    activeSrc: `active-${name}-${value}`,
  }));
const texts = (values: Readonly<Record<string, number>>): readonly Option[] =>
  Object.entries(values).map(([label, value]) => ({ value, label }));

const lineWidthOptions = pictures('line-width', { Thin: 1, Light: 2, Regular: 3, Medium: 4, Bold: 5 });
const lineStyleOptions = pictures('line-style', { Solid: 0, Dotted: 1, Dashed: 2, DashDot: 3, LongDash: 4 });

/** The price that an indicator is computed from. */
const applyTypeOptions = texts({ Close: 0, Open: 1, High: 2, Low: 3, 'HL/2': 4, 'HLC/3': 5, 'HLCC/4': 6 });
/** When a volume-weighted average begins anew. */
const timePeriodTypeOptions = texts({ Session: 0, Week: 1, Month: 2, Year: 3 });
const maTypeOptions = texts({ SMA: 0, EMA: 6 });

/** From red to blue in each row; the rows go from light to dark. */
export const palette: readonly Option[] = `
  #000000 #2A2A2A #545454 #7E7E7E #A8A8A8 #D2D2D2 #FFFFFF
  #F66C59 #FB7C19 #FFAC21 #61AC6B #37AFA9 #35ADDC #0F8AC8
  #FFA9AA #FFBD85 #FDD393 #BFF1C5 #9BE6D3 #89D8F7 #86D2FB
  #FF7777 #FEA04F #FDBE5C #9BE6A6 #69E0C4 #3BC3F7 #14A9F8
  #F45958 #FF842E #FFAB24 #79D585 #33CDA7 #36AFDC #0F86C4
  #C14747 #DB7027 #D28D1E #5CA266 #27997E #2886AA #0A6291
  #8C3636 #A7561B #A46119 #A06B16 #416F48 #1B5E76 #08445E`
  .trim()
  .split(/\s+/)
  .map((color) => ({ value: color, label: color, color }));

/** How a setting is edited. */
export type ControlType =
  | { readonly component: 'color' }
  | { readonly component: 'transparency' }
  | { readonly component: 'interval'; readonly inputType: 'integer' | 'decimal'; readonly step: number }
  | { readonly component: 'line-style'; readonly options: readonly Option[] }
  | { readonly component: 'select'; readonly options: readonly Option[]; readonly modalSize: ModalSize };

/** By the number that the engine gives to the kind of setting. Kinds that are missing here can't be edited. */
export const controlTypes: Readonly<Record<number, ControlType>> = {
  0: { component: 'color' },
  1: { component: 'interval', inputType: 'integer', step: 1 },
  2: { component: 'line-style', options: lineWidthOptions },
  3: { component: 'line-style', options: lineStyleOptions },
  4: { component: 'select', options: applyTypeOptions, modalSize: ModalSize.FORTY },
  6: { component: 'interval', inputType: 'decimal', step: 0.1 },
  11: { component: 'transparency' },
  12: { component: 'select', options: timePeriodTypeOptions, modalSize: ModalSize.TWENTYFIVE },
  13: { component: 'select', options: maTypeOptions, modalSize: ModalSize.FIFTEEN },
};
