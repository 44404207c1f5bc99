import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import {
  type Observable,
  defaultIfEmpty,
  filter,
  firstValueFrom,
  from,
  map,
  of,
  switchMap,
  take,
  tap,
  timeout,
} from 'rxjs';
import { fill } from '@core/codec/record';
import { logFailure } from '@core/errors/end-on-failure';
import { LazyLoadingScriptService } from '@core/lazy-loading-script.service';
import { LocaleService } from '@core/locale/locale.service';
import { selectCaptchaMode } from '@core/state/selectors';
import { APP_ENVIRONMENT, LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { CaptchaToken, CaptchaType } from '@sdk/users/login';

/** Milliseconds. After that a request goes without a token, and the server decides. */
const PATIENCE = 15_000;

/** What the loaded script puts into the page. */
interface Recaptcha {
  ready(then: () => void): void;
  execute(siteKey: string, options: { action: string }): Promise<string>;
  /** Draws the visible puzzle, and gives its number. */
  render(place: HTMLElement, puzzle: Puzzle): number;
  reset(puzzle: number): void;
}

interface Puzzle {
  sitekey: string;
  size: 'normal' | 'compact';
  callback(token: string): void;
  'expired-callback'(): void;
}

/** Proves to the server that a person is logging in: by a solved puzzle, or unseen by what the page has observed. */
@Injectable({ providedIn: 'root' })
export class Captcha {
  private readonly environment = inject(APP_ENVIRONMENT);
  private readonly scripts = inject(LazyLoadingScriptService);
  private readonly locale = inject(LocaleService);
  private readonly logger = inject(LOGGER);
  private readonly page = inject(WindowRef).NativeWindow as Window & { grecaptcha?: Recaptcha };
  private readonly mode = inject(Store).select(selectCaptchaMode);

  /** Of the visible puzzle. */
  readonly v2Key = this.environment.reCaptchaV2SiteKey;
  private script = '';

  /** Nothing where the server asks for no proof. `action` names the screen. */
  token(action: string, solved?: string | null): Observable<CaptchaToken | undefined> {
    if (solved) return of(fill(CaptchaToken, { type: CaptchaType.V2, value: solved }));
    return this.mode.pipe(
      filter((mode) => mode !== 'unknown'),
      take(1),
      switchMap((mode) =>
        mode === 'enabled' && this.environment.reCaptchaV3SiteKey
          ? from(this.observe(action)).pipe(timeout(PATIENCE), logFailure(this.logger), defaultIfEmpty(''))
          : of(''),
      ),
      map((value) => (value ? fill(CaptchaToken, { type: CaptchaType.V3, value }) : undefined)),
    );
  }

  /**
   * One script serves the unseen check and the puzzle alike; a second one in the page would undo the first. It fetches
   * more files by itself, and says nothing if one of them is lost.
   */
  load(): Promise<Recaptcha> {
    return firstValueFrom(
      from(this.start()).pipe(
        timeout(PATIENCE),
        tap({ error: () => this.scripts.forgetScript(this.script) }),
      ),
    );
  }

  private async start(): Promise<Recaptcha> {
    const { reCaptchaScript, reCaptchaV3SiteKey } = this.environment;
    const query = { render: reCaptchaV3SiteKey || 'explicit', hl: this.locale.getLocale() };
    this.script ||= `${reCaptchaScript}?${new URLSearchParams(query)}`;
    await this.scripts.loadScriptAsync(this.script);
    const { grecaptcha } = this.page;
    if (!grecaptcha) throw new Error('The script of the captcha did not start');
    await new Promise<void>((ready) => grecaptcha.ready(ready));
    return grecaptcha;
  }

  private async observe(action: string): Promise<string> {
    return (await this.load()).execute(this.environment.reCaptchaV3SiteKey, { action });
  }
}
