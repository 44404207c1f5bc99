/*
 * Checks the menu service's streams of tabs and of toolbar visibility, then the taps on the
 * rendered tab bar. The tests share a mock store with two overridden selectors, a fixed
 * jurisdiction and a log viewer that completes at once. Each starts from a member who is no guest
 * and changes only what it is about.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { MockStore, provideMockStore } from '@ngrx/store/testing';
import { EMPTY, firstValueFrom } from 'rxjs';
import { AppService } from '@core/app.service';
import { selectIdentity } from '@core/state/selectors';
import { selectHasIncompleteStep } from '@store/verification/selectors';
import { LogsModalService } from '../log-viewer/logs-modal.service';
import { GlobalScrollService, ScrollDirection } from '../scroll/global-scroll.service';
import { MenuToolbarComponent } from './menu-toolbar.component';
import { MenuService } from './menu.service';

const member = { login: 'a', isGuest: false, shouldShowGuest: false, isLK2: true };

beforeEach(() => {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      provideMockStore({
        selectors: [
          { selector: selectIdentity, value: member },
          { selector: selectHasIncompleteStep, value: true },
        ],
      }),
      { provide: AppService, useValue: { getJurisdiction: () => 'BZ' } },
      { provide: LogsModalService, useValue: { showLogs: vi.fn(() => EMPTY) } },
    ],
  });
});

/**
 * Takes one value per call, so a test can change the state and ask again.
 */
const paths = async () =>
  (await firstValueFrom(TestBed.inject(MenuService).menuItems$)).map(({ path }) => path);

it('offers copy trading and the verification only to those whom they concern', async () => {
  expect(await paths()).toEqual(['home', 'portfolio', 'copy', 'verification-steps', 'more']);
  vi.spyOn(TestBed.inject(AppService), 'getJurisdiction').mockReturnValue('CY');
  TestBed.inject(MockStore).overrideSelector(selectIdentity, { ...member, isGuest: true });
  // Overriding the selector does not make the store emit; the refresh does. The incomplete step is
  // still true here, so the verification tab goes although steps are left.
  TestBed.inject(MockStore).refreshState();
  expect(await paths()).toEqual(['home', 'portfolio', 'more']);
});

it('hides while the client reads on above the end', async () => {
  const scrolling = TestBed.inject(GlobalScrollService);
  const displayed = () => firstValueFrom(TestBed.inject(MenuService).toolbarDisplay$);
  scrolling.setScrollDirection(ScrollDirection.AFTER);
  expect(await displayed()).toBe(true);
  scrolling.setBottomPosition(false);
  expect(await displayed()).toBe(false);
  // The bottom position is still false, so the change of direction alone brings the bar back.
  scrolling.setScrollDirection(ScrollDirection.BEFORE);
  expect(await displayed()).toBe(true);
});

it('opens the log at every thirteenth tap on the tab of the screen, and goes to any other', async () => {
  const navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
  const { showLogs } = TestBed.inject(LogsModalService);
  const fixture = TestBed.createComponent(MenuToolbarComponent);
  fixture.componentRef.setInput('routes', await firstValueFrom(TestBed.inject(MenuService).menuItems$));
  fixture.componentRef.setInput('selectedRoute', 'home');
  await fixture.whenStable();
  // Buttons come in menu order, home, portfolio, copy, so the second is skipped.
  const [home, , copy] = (fixture.nativeElement as HTMLElement).querySelectorAll('button');

  for (let tap = 0; tap < 12; tap++) home!.click();
  // A tap on another tab neither counts nor starts the count over: 12 taps before it and 1 after
  // make 13.
  copy!.click();
  expect(showLogs).not.toHaveBeenCalled();
  home!.click();
  expect(showLogs).toHaveBeenCalledTimes(1);
  for (let tap = 0; tap < 13; tap++) home!.click();
  expect(showLogs).toHaveBeenCalledTimes(2);
  // 26 taps on home leave no entry, as the selected tab does not navigate; the one on copy does.
  expect(navigate.mock.calls).toEqual([[['copy', 'overview']]]);
});
