/*
 * Gives a separate HTML template its samples for headers, tabs, badges, instruments and deal rows.
 * The data is fixed, apart from one signal that the search action writes to. Short and very long
 * texts stand side by side, so that wrapping and cutting off can be seen.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { commonIcons } from '@core/common-icons';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { BadgeComponent } from '@ui/badge/badge.component';
import { DealListComponent } from '@ui/deal-list/deal-list.component';
import { ExpansionComponent } from '@ui/expansion/expansion.component';
import { HeaderComponent } from '@ui/header/header.component';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import type { TabItem } from '@ui/tab-bar/menu.service';
import { ToolbarComponent } from '@ui/tab-bar/toolbar.component';
import { TextWrapComponent } from '@ui/text/text-wrap.component';
import { sampleDeals } from './sample-deals';

/**
 * The path picks the icon and, unless a name is given, ends the translation key: tab('home') has
 * the name menu.toolbar.home. A path that isn't a key of commonIcons doesn't compile. Every tab
 * has the same route.
 */
const tab = (path: keyof typeof commonIcons, name = 'menu.toolbar.' + path): TabItem => ({
  path,
  name,
  route: ['gallery'],
  icon: commonIcons[path],
});

@Component({
  selector: 'kx-gallery-lists',
  imports: [
    BadgeComponent,
    DealListComponent,
    ExpansionComponent,
    HeaderComponent,
    InstrumentInfoComponent,
    LocationBackComponent,
    NavigateBackComponent,
    TextWrapComponent,
    ToolbarComponent,
  ],
  templateUrl: './lists.section.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListsSection {
  protected readonly deals = sampleDeals;
  protected readonly icons = commonIcons;
  protected readonly tabs = [
    tab('home'),
    tab('portfolio'),
    tab('copy'),
    tab('icon_verification', 'lk2.verification.center.menu'),
    tab('more'),
  ];
  protected readonly told = signal('');
  protected readonly gold = {
    symbol: 'XAUUSD',
    description: 'Gold',
    marginCurrency: 'XAU',
    profitCurrency: 'USD',
  };
  /**
   * Has no currencies, unlike gold above.
   */
  protected readonly berkshire = {
    symbol: 'BRK.B.ny',
    description: 'Berkshire Hathaway Inc, Class B, New York Stock Exchange',
  };
  /**
   * 74 characters taken six times, 444 in all, with a space at the end.
   */
  protected readonly longText =
    'A contract for difference follows the price of a share without owning it. '.repeat(6);
  protected readonly search = {
    path: commonIcons.search,
    color: 'medium',
    label: 'utils.search',
    // Leaves a word in the signal, so that a press has a visible result.
    action: () => this.told.set('search'),
  };
  /**
   * Fields are set from top to bottom, so this has to stay below search. The copy shares the same
   * action function and differs only in the flag.
   */
  protected readonly inert = { ...this.search, disabled: true };
}
