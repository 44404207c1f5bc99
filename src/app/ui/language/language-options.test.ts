/*
 * Checks which languages are offered and what a choice sets off, with the modal service replaced
 * by a stub that picks German at once. One test body runs for four combinations of platform, guest
 * status and host.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { MockStore, provideMockStore } from '@ngrx/store/testing';
import { of } from 'rxjs';
import { selectIdentity } from '@core/state/selectors';
import { PHONE } from '@core/phone';
import { ANALYTICS, STATIC_URLS } from '@core/tokens';
import type { ModalListItem } from '../modal/modal-list-item';
import type { ModalOptions } from '../modal/modal-options';
import { ModalService } from '../modal/modal.service';
import { LanguageOptionsService } from './language-options.service';

// The first row meets all three conditions for hiding Portuguese; each of the others breaks
// exactly one, so a dropped condition shows up as a failing row.
it.each([
  { isNative: false, isGuest: true, host: location.hostname, hasPortuguese: false },
  { isNative: false, isGuest: false, host: location.hostname, hasPortuguese: true },
  { isNative: false, isGuest: true, host: 'www.elsewhere.test', hasPortuguese: true },
  { isNative: true, isGuest: true, host: location.hostname, hasPortuguese: true },
])(
  'offers its languages and tells the server of the choice: %o',
  async ({ isNative, isGuest, host, hasPortuguese }) => {
    let offered: unknown[] = [];
    // Keeps the values the service passed as modal data, then answers as if 'de' had been pressed.
    const showLongListModal = ({ props }: ModalOptions) => {
      offered = (props?.['data'] as ModalListItem[]).map(({ value }) => value);
      return of({ value: 'de' });
    };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        provideMockStore({
          selectors: [
            { selector: selectIdentity, value: { login: '', isGuest, shouldShowGuest: true, isLK2: false } },
          ],
        }),
        { provide: ANALYTICS, useValue: { logClick: vi.fn() } },
        { provide: PHONE, useValue: { isNative } },
        { provide: STATIC_URLS, useValue: { orvexaTrevamorCom: host } },
        { provide: ModalService, useValue: { showLongListModal } },
      ],
    });
    // The spy has to be in place before the service runs, or the dispatches would go unseen.
    const dispatched = vi.spyOn(TestBed.inject(MockStore), 'dispatch');
    await TestBed.inject(LanguageOptionsService).showLanguageOptions();

    expect(offered.includes('pt')).toBe(hasPortuguese);
    // APP_LANGUAGES is not provided here, so its own list of 21 applies; adding a language means
    // changing both numbers.
    expect(offered).toHaveLength(hasPortuguese ? 21 : 20);
    expect(TestBed.inject(TranslateService).getCurrentLang()).toBe('de');
    // The order matters too: the app's locale comes before the server's.
    expect(dispatched.mock.calls.map(([action]) => action)).toEqual([
      { type: '[Core] update current locale', localeId: 'de' },
      { type: '[Common] set server user session locale', locale: 'de' },
    ]);
  },
);
