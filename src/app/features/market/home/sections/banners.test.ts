/*
 * Checks what bannerOf makes of a section: where its action leads, which types yield no banner,
 * and whether the texts come from the server's block or from the app's translations.
 */
import { fill } from '@core/codec/record';
import { HomeSection, HomeSectionType, RichBlock, SectionTransition } from '@sdk/arrangement/home-sections';
import { bannerOf } from './banners';

/**
 * The translate function returns its key, so a translated text shows up as the key itself. All
 * three server texts are filled in each time, which proves that a banner leaves out those it
 * should not show.
 */
const banner = (type: HomeSectionType, transition = SectionTransition.Deposit) => {
  const texts = { descriptionLocalized: 'text', buttonTextLocalized: 'button', bottomTextLocalized: 'risk' };
  return bannerOf(fill(HomeSection, { type, rich: fill(RichBlock, { ...texts, transition }) }), (key) => key);
};

describe('a banner', () => {
  // The last row shows that a banner's own action beats the transition: Deposit leads to the
  // ticket there. ViewAll has no entry for banners, so no action comes out.
  it.each([
    [HomeSectionType.RichRegisterNow, SectionTransition.Register, 'register', 'reg_banner_invest'],
    [HomeSectionType.RichRegisterNow, SectionTransition.OpenLastInstrument, 'ticket', 'home_sect_trade'],
    [HomeSectionType.RichTradeNow, SectionTransition.Deposit, 'deposit', 'deposit_banner'],
    [HomeSectionType.RichRegisterNow, SectionTransition.ViewAll, undefined, undefined],
    [HomeSectionType.RichTradeNowThai, SectionTransition.Deposit, 'ticket', 'trade_thai_banner_click'],
  ])('of type %s with transition %s leads to %s', (type, transition, target, click) => {
    const action = banner(type, transition)!.action;
    expect([action?.target, action?.click]).toEqual([target, click]);
  });

  // Types without an entry in the table, even a number cast to the enum, yield undefined and not a
  // half-filled banner.
  it.each([HomeSectionType.RichVerifyAccount, HomeSectionType.RichDepositNow, 99 as HomeSectionType])(
    'of type %s is none',
    (type) => expect(banner(type)).toBeUndefined(),
  );

  // Each block carries the text "risk", but only ThaiSeminar2 among these rows is marked to show a
  // disclaimer.
  it.each([
    [HomeSectionType.Seminar, 'seminar.predef.hbanner.text0', 'seminar.predef.hbanner.text1', undefined],
    [HomeSectionType.ThaiSeminar2, 'text', 'button', 'risk'],
    [HomeSectionType.LineMessenger, 'text', 'button', undefined],
  ])('of type %s says "%s"', (type, ...texts) => {
    const { data, buttonText } = banner(type)!;
    expect([data.description, buttonText, data.disclaimer]).toEqual(texts);
  });
});
