/*
 * Builds the tutorial's slides from a compact table of item codes. The token's factory turns each
 * row into a slide with its image paths, and `itemsOf` later splits the codes into items with
 * translation keys. A row's position goes into both, so reordering the rows also changes which
 * texts and pictures they get.
 */
import { InjectionToken } from '@angular/core';

export interface TutorialSlide {
  /** The screen's name in analytics. */
  readonly analyticKey: string;
  /** A translation key. */
  readonly header?: string;
  /** Item codes: the letters say what kind of item it is, the digits which picture or step. */
  readonly body: readonly string[];
  readonly imgs: readonly string[];
}

const course: readonly [analyticKey: string, body: string][] = [
  ['tutorial_how_to_profit', 'p0 p1 p2 hr0 p3 li0 li1 li2 li3 p4 nav0 nav1 img0'],
  ['tutorial_what_asset', 'p0 img0'],
  ['tutorial_gold_other_metals', 'p0 nav0 img0'],
  ['tutorial_etf', 'p0 p1 p2 nav0 img0'],
  ['tutorial_oil', 'p0 nav0 img0'],
  ['tutorial_how_to_deposit', 'num1 imgm0 num2 imgm1 num3 num4 p0'],
  ['tutorial_how_to_trade', 'num1 imgm0 num2 num3'],
];

const textKey = (position: number, path: string) => `tutorial.predef.t0.s${position}.${path}`;

export const TRADING_TUTORIAL_SLIDES = new InjectionToken<readonly TutorialSlide[]>(
  'TRADING_TUTORIAL_SLIDES',
  {
    factory: () =>
      course.map(([analyticKey, codes], position) => {
        const body = codes.split(' ');
        // The prefix also matches `imgm`, and files are numbered by order, not by the code's
        // digits: the sixth row yields `predef0s5-0.svg` and `predef0s5-1.svg`.
        const imgs = body
          .filter((code) => code.startsWith('img'))
          .map((_, number) => `assets/imgs/tutorial/predef0s${position}-${number}.svg`);
        return { analyticKey, header: textKey(position, 'header'), body, imgs };
      }),
  },
);

export const itemsOf = ({ body }: TutorialSlide, position: number) =>
  body.map((code) => {
    // A code of another shape gives undefined letters and NaN.
    const [, letters, digits] = /^([a-z]+)(\d+)$/i.exec(code) ?? [];
    return { letters, number: Number(digits), text: textKey(position, `body.${code}`) };
  });
