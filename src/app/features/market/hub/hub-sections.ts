/*
 * Defines the hub as data: sections in display order, each with items that name their icon, text,
 * permissions and, where they open a screen, a path. The table is the same for everybody. The
 * visibility functions narrow it to one viewer, and the actions service gives the item types their
 * behaviour. An item without a path therefore needs an entry in that service, or a tap on it
 * fails.
 */
import { InjectionToken } from '@angular/core';
import { AppRoutes } from '@core/app-routes';
import type { HubItem, HubPermission, HubSection } from '@store/hub/model';

/**
 * Shorthands for the permissions below. An item is visible when all of its permissions hold, so
 * listing two narrows the audience, and an empty list shows the item to everybody.
 */
const user: HubPermission = { kind: 'auth', value: 'user' };
const guest: HubPermission = { kind: 'auth', value: 'guest' };
const real: HubPermission = { kind: 'account', value: 'real' };
const lk1: HubPermission = { kind: 'lk', value: '1' };
const lk2: HubPermission = { kind: 'lk', value: '2' };
/**
 * Within one such permission the values are alternatives: under('BZ', 'NZ') accepts either
 * jurisdiction. The same goes for countries, which are compared letter by letter with the address
 * country of the user.
 */
const under = (...value: string[]): HubPermission => ({ kind: 'jurisdictions', value });
const livingIn = (...value: string[]): HubPermission => ({ kind: 'countries', value });

/** As the server spells them. */
// prettier-ignore
const whatsAppCountries = [
  'Angola', 'Anguilla', 'Antigua & Barbuda', 'Argentina', 'Aruba', 'Bahamas', 'Barbados', 'Bolivia', 'Brazil',
  'Cape Verde', 'Cayman Islands', 'Chile', 'Colombia', 'Costa Rica', 'Cuba', 'Curacao', 'East Timor', 'Ecuador',
  'El Salvador', 'Equatorial Guinea', 'French Guiana', 'Grenada', 'Guadeloupe', 'Guatemala', 'Guinea Bissau',
  'Guyana', 'Honduras', 'Jamaica', 'Martinique', 'Mexico', 'Mozambique', 'Nicaragua', 'Panama', 'Paraguay', 'Peru',
  'Saint Martin', 'Sao Tome & Principe', 'St Barthelemy', 'St Kitts-Nevis', 'St Lucia', 'St Vincent & Grenadines',
  'Trinidad & Tobago', 'Turks & Caicos Is', 'Uruguay', 'Venezuela',
];

/**
 * The extra fields are spread last. Both the type and the path matter later: the type selects an
 * action and serves as the key in lists, the path is used when no action is registered.
 */
const item = (
  itemType: string,
  iconName: string,
  textKey: string,
  permissions: HubPermission[] = [],
  more: Partial<HubItem> = {},
): HubItem => ({ itemType, iconName, textKey, permissions, ...more });

/** A screen whose way back leads here. */
const below = (...path: string[]) => ({ path: path.join('/'), pathParams: { from: AppRoutes.MORE } });

/**
 * The table below has two sections with the accounts heading, one for users and one for guests.
 * Sections left without items are dropped, so a viewer sees one of them, and the guest's stands
 * further down. It follows that neither a heading key nor the type newacc is unique across the
 * table. The type verification-lk2 is also spelled out in the visibility code, which marks that
 * item, so the two must be renamed together.
 */
const { MEMBER_AREA, PROFILESETTINGS, VERIFICATION_STEPS } = AppRoutes;

// prettier-ignore
export const hubSections: readonly HubSection[] = [
  { headerKey: 'hub.section.funds', items: [
    item('deposit', 'hub-deposit', 'more.operations.deposit', [user]),
    item('withdraw', 'hub-withdraw', 'more.operations.withdraw', [user, real]),
    item('transfer', 'hub-transfer', 'more.operations.transfer', [user, real, lk1]),
    item('transactions', 'transactions', 'components.app.page_history', [user, lk2]),
  ] },
  { headerKey: 'hub.section.services', items: [
    item('portfolio', 'portfolio', 'menu.toolbar.portfolio', [], { path: AppRoutes.PORTFOLIO }),
    item('watchlists', 'watchlists', 'menu.toolbar.watchlists', [], { path: AppRoutes.WATCHLISTS }),
    item('copy', 'copy', 'menu.toolbar.copy', [user, under('BZ')], { path: AppRoutes.COPY }),
    item('events', 'events', 'hub.section.ce', [], { path: AppRoutes.CORPORATE_EVENTS }),
    item('vexoadvising', 'vexoadvising', 'more.menu.vexoadvising_menu', [user, { kind: 'vexoadvising' }],
      { path: AppRoutes.VEXOADVISING }),
  ] },
  { headerKey: 'components.app.page_accounts', items: [
    item('accounts', 'accounts', 'more.profile.manage_accounts', [user], below(AppRoutes.ACCOUNTS)),
    item('newacc', 'newacc', 'hub.section.new_acc', [user]),
  ] },
  { headerKey: 'hub.section.profile', items: [
    item('verification-lk2', 'icon_verification', 'lk2.verification.center.menu', [user, lk2],
      { ...below(VERIFICATION_STEPS), secondaryIconName: 'verification-warn' }),
    item('member-area-lk', 'member-area', 'memberArea.link', [user, lk1]),
    item('profile', 'profile', 'more.profile.header', [user], below(MEMBER_AREA, PROFILESETTINGS)),
    item('otp', 'hub-otp', 'more.menu.otp_menu', [lk1, { kind: 'otp', value: '1' }],
      below(MEMBER_AREA, AppRoutes.OTP)),
    item('verification', 'icon_verification', 'memberArea.verification.button', [user, lk1],
      below(VERIFICATION_STEPS)),
  ] },
  { headerKey: 'components.app.page_accounts', items: [
    item('newacc', 'newacc', 'hub.section.new_acc', [guest]),
  ] },
  { headerKey: 'hub.section.support', items: [
    item('linechat', 'linechat', 'hub.section.linechat', [user, under('BZ', 'NZ'), livingIn('Thailand')],
      below(MEMBER_AREA, 'linechat')),
    item('whatsappchat', 'whatsappchat', 'hub.section.whatsappchat',
      [user, under('BZ', 'NZ'), livingIn(...whatsAppCountries)], below(MEMBER_AREA, 'whatsappchat')),
    item('information', 'information', 'hub.section.info', [user], below(MEMBER_AREA, AppRoutes.INFO)),
  ] },
  { headerKey: 'hub.section.settings', items: [
    item('gensettings', 'gensettings', 'hub.section.gen-settings', [user], below(MEMBER_AREA)),
    item('language', 'language', 'more.profile.language', [], below(MEMBER_AREA, PROFILESETTINGS)),
  ] },
];

/**
 * The factory makes the table available without a provider, while an injector can still supply
 * another one in its place.
 */
export const HUB_SECTIONS = new InjectionToken('hub-sections-token', { factory: () => hubSections });
