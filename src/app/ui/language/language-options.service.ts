/*
 * Offers the app's languages in a modal and switches to the one picked. Asking and switching are
 * separate steps: the picker returns a locale id or nothing, and a change happens only with an id.
 * A switch goes through the translation service first and then through two store actions, while
 * the selected language is read back from the store.
 */
import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { type Observable, filter, firstValueFrom, map } from 'rxjs';
import { type AppLanguage, appLanguageOf } from '@core/locale/app-languages';
import { setServerUserSessionLocale, updateCurrentLocale } from '@core/state/actions';
import { selectCurrentLocale, selectIdentity } from '@core/state/selectors';
import { PHONE } from '@core/phone';
import { ANALYTICS, APP_LANGUAGES, STATIC_URLS } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import type { ModalListItem } from '../modal/modal-list-item';
import { ModalSize } from '../modal/modal-options';
import { ModalService } from '../modal/modal.service';

/** Lets the client choose the app's language, and tells the server. */
@Injectable({ providedIn: 'root' })
export class LanguageOptionsService {
  private readonly languages = inject(APP_LANGUAGES);
  private readonly analytics = inject(ANALYTICS);
  private readonly staticUrls = inject(STATIC_URLS);
  private readonly phone = inject(PHONE);
  private readonly window = inject(WindowRef).NativeWindow;
  private readonly store = inject(Store);
  private readonly translations = inject(TranslateService);
  private readonly modals = inject(ModalService);

  /**
   * A store without a locale counts as 'en'; a language the map doesn't hold gives undefined.
   */
  readonly selectedLanguage$: Observable<AppLanguage | undefined> = this.store
    .select(selectCurrentLocale)
    .pipe(map((locale) => this.languages.get(appLanguageOf(locale ?? 'en'))));

  async changeLocale(localeId: string): Promise<void> {
    // Waits for the translations before the store hears of the locale. If they fail to load, the
    // promise rejects and neither action is dispatched.
    await firstValueFrom(this.translations.use(localeId));
    this.store.dispatch(updateCurrentLocale({ localeId }));
    this.store.dispatch(setServerUserSessionLocale({ locale: localeId }));
  }

  async showLanguageOptions(): Promise<void> {
    const localeId = await this.pickLanguage();
    if (localeId) await this.changeLocale(localeId);
  }

  /** Only asks: nothing is switched. */
  async pickLanguage(): Promise<string | undefined> {
    void this.analytics.logClick('language options');
    // The identity may not be known yet, and the list depends on whether the client is a guest, so
    // this waits for the first one that is set.
    const identity = await firstValueFrom(this.store.select(selectIdentity).pipe(filter((known) => !!known)));
    // The filter leaves other languages alone and keeps the map's order.
    const data = [...this.languages.values()]
      .filter(({ localeId }) => localeId !== 'pt' || !this.isWithoutPortuguese(identity.isGuest))
      .map(({ flagId, localeId, name }) => ({
        id: localeId,
        value: localeId,
        icon: { src: `assets/flags/${flagId}.svg` },
        text: { label: name },
      }));
    const picked = await firstValueFrom(
      this.modals.showLongListModal<ModalListItem<string>>({ props: { data }, size: ModalSize.EIGHTY }),
    );
    return picked?.value;
  }

  /** One of the broker's web sites does not offer it to guests. */
  private isWithoutPortuguese(isGuest: boolean): boolean {
    // All three must hold: a guest in a browser on another host, or in the native app, still gets
    // Portuguese.
    return (
      isGuest && !this.phone.isNative && this.window.location.hostname === this.staticUrls.orvexaTrevamorCom
    );
  }
}
