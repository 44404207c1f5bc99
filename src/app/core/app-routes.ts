import type { ActivatedRouteSnapshot, Data } from '@angular/router';

/** The path segments that all addresses of the app are built from. One with a "/" stands for two. */
export const AppRoutes = {
  DEFAULT: '',
  LOGIN: 'login',
  HOME: 'home',
  LANDING: 'lk-redirect',
  REGISTER: 'register',
  FORGOT_PASSWORD: 'forgot',
  FORGOT_PASSWORD_CONTINUE: 'check',
  FORGOT_PASSWORD_SUCCESS: 'success',
  FORGOT_PASSWORD_RESET: 'reset',
  KYC_MIDDLE: 'kyc-middle',
  CREDENTIALS: 'credentials',
  WELCOME: 'welcome',
  ACCOUNTS: 'accounts',
  ACCOUNTS_NEW_REAL: 'real',
  ACCOUNTS_NEW_SUCCESS: 'details',
  LK2_TRADING_PLATFORM_SELECTION: 'trading-platform-selection',
  LK2_ACCOUNT_REAL_OPEN: 'real-open',
  LK2_ACCOUNT_REAL_OPEN_SUCCESS: 'success',
  PORTFOLIO: 'portfolio',
  POSITIONS: 'positions',
  ORDERS: 'orders',
  HISTORY: 'history',
  HISTORY_DIALOG: 'history/rec',
  COPY: 'copy',
  COPY_OVERVIEW: 'overview',
  COPY_TOP: 'top',
  COPY_RATING: 'rating',
  COPY_RATING_CONTEST_ROUTE: 'rating-contest',
  COPY_SUBSCRIPTIONS: 'subscriptions',
  COPY_MYSTRATEGY: 'mystrategy',
  COPY_TRADER: 'copy/trader',
  COPY_DEAL: 'copy/position',
  WATCHLISTS: 'watchlists',
  WATCHLIST_MANAGEMENT: 'watchlist/mng',
  DEAL: 'positions/deal',
  ORDER: 'orders/order',
  PATH_EDIT: 'edit',
  PATH_VIEW: 'view',
  CHART: 'chart',
  CORPORATE_EVENTS: 'events',
  CORPORATE_EVENTS_LIST: 'events/list',
  DIVIDENDS: 'dividends',
  EARNINGS: 'earnings',
  TICKER_CHANGES: 'ticker_changes',
  SPLITS: 'splits',
  MORE: 'more',
  PROFILESETTINGS: 'settings',
  OTP: 'otp',
  VEXOADVISING: 'vexoadvising',
  VEXOADVISING_INTRO: 'intro',
  VEXOADVISING_QA: 'qa',
  VEXOADVISING_PORTFOLIOS: 'portfolios',
  VEXOADVISING_FINALIZE: 'finalize',
  VEXOADVISING_VIEW: 'view',
  INFO: 'info',
  MEMBER_AREA: 'member-area',
  TUTORIALS: 'tutorials',
  SEMINAR: 'seminar',
  SEMINAR_REGISTER_SUCCESS: 'seminar/success',
  VERIFICATION_STEPS: 'verification-steps',
  TRANSACTIONS: 'transactions',
  DEPOSIT: 'deposit',
  WITHDRAW: 'withdraw',
  VERIFY: 'verify',
  CHANGE_PASSWORD: 'settings/change-password',
} as const;

/** The start screen. */
export const defaultRoute = AppRoutes.HOME;

/** Where the phone's back button leads from a route; without an answer it goes back in the page's history. */
export type BackRouteResolver = (route: ActivatedRouteSnapshot) => string | undefined;

/** What a navigation is told about itself when it leads back, though the page's history goes on. */
export const WAY_BACK = 'back';

/** Under this key a route's data keep their resolver. Child routes inherit it. */
export const androidBackRouteResolver = 'androidBackRouteResolver';

export const backRouteResolver = (resolver: BackRouteResolver): Data => ({
  [androidBackRouteResolver]: resolver,
});
export const fixedBackRoute = (route: string): Data => backRouteResolver(() => route);
export const homeBackRoute = fixedBackRoute(AppRoutes.HOME);
