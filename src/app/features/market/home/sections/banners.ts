/*
 * Turns a section from the server into the looks, the texts and the action of a banner, by way of
 * tables keyed by section type and by transition. Actions are plain data here: a target's name and
 * the click to log, which HomeActionsService carries out. The dividend transitions and the
 * clearing of recent instruments use the same shape, though they belong to sections that are no
 * banners.
 */
import { type HomeSection, HomeSectionType, SectionTransition } from '@sdk/arrangement/home-sections';

/**
 * Every name needs a handler in HomeActionsService, whose table is a full Record over this type. A
 * name added here alone does not compile.
 */
export type HomeTarget =
  | 'register'
  | 'deposit'
  | 'ticket'
  | 'realAccount'
  | 'tutorial'
  | 'seminar'
  | 'line'
  | 'whatsApp'
  | 'dividends'
  | 'recentCleared';

export interface HomeAction {
  target: HomeTarget;
  /** Logged before. */
  click?: string;
}
/**
 * Partial, because a transition may have no entry. The lookup then gives undefined, and running
 * that does nothing.
 */
type ActionsByTransition = Partial<Record<SectionTransition, HomeAction>>;

export type BannerTheme = 'thai' | 'grape' | 'deep' | 'tutorial-thai' | 'seminar-thai' | 'line';

/** Pictures are named by their keys in the common set. */
export interface BannerData {
  description: string;
  icon: string;
  theme?: BannerTheme | undefined;
  themeWatermark?: string | undefined;
  disclaimer?: string | undefined;
}

/**
 * Fields that bannerOf does not take out by name are spread into BannerData, so a field added here
 * for internal use has to be taken out there as well.
 */
interface Banner extends Pick<BannerData, 'icon' | 'theme' | 'themeWatermark'> {
  /** Where the app has the texts, and not the server. */
  texts?: string;
  /**
   * The server's bottom text is dropped unless this is set.
   */
  hasDisclaimer?: true;
  /** Without one the block's transition decides. */
  action?: HomeAction;
}

const thai = { icon: 'instruments', theme: 'thai', themeWatermark: 'thai-watermark' } as const;
const speaker = { theme: 'seminar-thai', themeWatermark: 'seminar-watermark', hasDisclaimer: true } as const;
/**
 * Asks for a click name each time. An action that is not logged is written out as an object, like
 * ViewAll for the dividends.
 */
const to = (target: HomeTarget, click: string): HomeAction => ({ target, click });

// prettier-ignore
const banners: Partial<Record<HomeSectionType, Banner>> = {
  [HomeSectionType.RichRegisterNow]: { icon: 'instruments' },
  [HomeSectionType.RichTradeNow]: { icon: 'instruments' },
  [HomeSectionType.RichRegisterNowThai]: { ...thai, action: to('register', 'register_thai_banner_click') },
  [HomeSectionType.RichDepositNowThai]: { ...thai, action: to('deposit', 'deposit_thai_banner_click') },
  [HomeSectionType.RichTradeNowThai]: { ...thai, action: to('ticket', 'trade_thai_banner_click') },
  [HomeSectionType.RichOpenMarginAccount]: { icon: 'instruments4',
    action: to('realAccount', 'encourage_open_margin_account') },
  [HomeSectionType.Tutorial]: { icon: 'tutorial-banner', theme: 'grape', texts: 'tutorial.predef.hbanner',
    action: to('tutorial', 'tutorial_thai_banner_click') },
  [HomeSectionType.Seminar]: { icon: 'seminar', theme: 'deep', texts: 'seminar.predef.hbanner',
    action: to('seminar', 'seminar_thai_banner_click') },
  [HomeSectionType.ThaiTutorial]: { icon: 'tutorial-banner-thai', theme: 'tutorial-thai',
    themeWatermark: 'learn-trading-watermark', action: to('tutorial', 'tutorial_thai_banner_wealth_click') },
  [HomeSectionType.ThaiSeminar1]: { ...speaker, icon: 'seminar-man',
    action: to('seminar', 'seminar_thai_banner_man_click') },
  [HomeSectionType.ThaiSeminar2]: { ...speaker, icon: 'seminar-woman',
    action: to('seminar', 'seminar_thai_banner_woman_click') },
  [HomeSectionType.LineMessenger]: { icon: 'line-banner', theme: 'line', action: to('line', 'line_banner_click') },
  [HomeSectionType.WhatsAppMessenger]: { icon: 'whatsapp-banner', theme: 'line',
    action: to('whatsApp', 'whatsapp_banner_click') },
};

/**
 * Consulted only for RichRegisterNow and RichTradeNow, the two entries without an action of their
 * own.
 */
const bannerTransitions: ActionsByTransition = {
  [SectionTransition.Register]: to('register', 'reg_banner_invest'),
  [SectionTransition.Deposit]: to('deposit', 'deposit_banner'),
  [SectionTransition.OpenLastInstrument]: to('ticket', 'home_sect_trade'),
};

export const dividendTransitions: ActionsByTransition = {
  [SectionTransition.Register]: to('register', 'reg_banner_dividends'),
  [SectionTransition.Deposit]: to('deposit', 'deposit_header'),
  [SectionTransition.ViewAll]: { target: 'dividends' },
};

export const clearRecentlyViewed = to('recentCleared', 'clear_recently_viewed');

/** Nothing for a section that is no banner. */
export function bannerOf({ type, rich }: HomeSection, translate: (key: string) => string) {
  // The server may send a type that is null or not in the table. Both end as undefined, and the
  // section is no banner.
  const banner = type === null ? undefined : banners[type];
  if (!banner) return undefined;
  // With `texts` set the server's texts are ignored: Seminar takes its description from
  // `seminar.predef.hbanner.text0` and its button from `seminar.predef.hbanner.text1`. What is
  // left in `looks` is the icon, the theme and the watermark.
  const { texts, hasDisclaimer, action, ...looks } = banner;
  const data: BannerData = {
    ...looks,
    description: texts ? translate(`${texts}.text0`) : (rich.descriptionLocalized ?? ''),
    disclaimer: (hasDisclaimer && rich.bottomTextLocalized) || undefined,
  };
  // The entry's own action comes first, then the transition. RichRegisterNow with Deposit leads to
  // `deposit`, logged as `deposit_banner`, while RichTradeNowThai with Deposit still leads to
  // `ticket`. A null transition gives no action.
  return {
    data,
    buttonText: texts ? translate(`${texts}.text1`) : (rich.buttonTextLocalized ?? ''),
    action: action ?? (rich.transition === null ? undefined : bannerTransitions[rich.transition]),
  };
}
