/*
 * Loads the support chat's script, shows or hides its elements and tells its frame which client is
 * there. Login and jurisdiction arrive separately through setters and are combined into one user
 * id. That id is sent once the frame has announced itself with a 'connect' message, and again
 * whenever it changes. The elements belong to the loader, so they are looked up at each use and
 * may be absent.
 */
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  BehaviorSubject,
  combineLatest,
  distinctUntilChanged,
  filter,
  firstValueFrom,
  fromEvent,
  take,
} from 'rxjs';
import { LazyLoadingScriptService } from '@core/lazy-loading-script.service';
import { IS_LK2_SESSION } from '@core/state/core-store.service';
import { APP_ENVIRONMENT, type ChatWidget } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { injectAttempt } from '../platform/attempt';
import { chatUserId, isChatOrigin } from './model';

/** Holds for a button too that the loader brings later. */
const HIDING = 'kx-chat-hidden';

/** The support chat. Its loader puts a frame and a button into the page; the frame is told who the client is. */
@Injectable({ providedIn: 'root' })
export class ChatWidgetService implements ChatWidget {
  private readonly page = inject(DOCUMENT);
  private readonly domain = inject(APP_ENVIRONMENT).respondIoScriptDomain;
  private readonly scripts = inject(LazyLoadingScriptService);
  private readonly isLk2$ = inject(IS_LK2_SESSION);
  private readonly attempt = injectAttempt();
  private readonly login = new BehaviorSubject('');
  private readonly jurisdiction = new BehaviorSubject('');

  constructor() {
    // Listening starts with the service itself, before loadChatWidget can run, so the frame's
    // first message is not missed. Other windows and scripts post messages here too, hence the
    // check of the origin and the optional access to data.
    const connected = fromEvent<MessageEvent>(inject(WindowRef).NativeWindow, 'message').pipe(
      filter(({ origin, data }) => isChatOrigin(origin, this.domain) && data?.type === 'connect'),
      take(1),
    );
    // Both subjects start empty, which gives an empty id. Setting 'trvx-10021' alone still gives
    // an empty id and is not repeated; 'EU' then makes it 'auth-10021-eu', and one restart follows
    // if the frame is connected.
    const userId = combineLatest([this.login, this.jurisdiction], chatUserId).pipe(distinctUntilChanged());
    combineLatest([connected, userId])
      .pipe(takeUntilDestroyed())
      .subscribe(([{ origin }, id]) => this.sendRestartMessageToIframe(id, origin));
  }

  loadChatWidget(): Promise<unknown> {
    return this.attempt('Chat:', async () => {
      // Waits until the kind of session is known, as the loader's address depends on it. The time
      // at its end makes each address new, so that no cached loader is used.
      const area = (await firstValueFrom(this.isLk2$)) ? 'LK2' : 'LK1';
      return this.scripts.loadScriptAsync(
        `https://${this.domain}/js/get_loader/${area}/closed/?_=${Date.now()}`,
      );
    });
  }

  setLogin(login: string): void {
    this.login.next(login);
  }

  setJurisdiction(jurisdiction: string): void {
    this.jurisdiction.next(jurisdiction);
  }

  /**
   * The class goes even when the loader has not placed its elements yet; the inline styles are
   * touched only once both exist.
   */
  show(): void {
    this.page.body.classList.remove(HIDING);
    const { icon } = this;
    const content = this.page.querySelector<HTMLElement>('.c-chat-icon-content');
    if (icon && content) icon.style.display = content.style.display = 'block';
  }

  hide(): void {
    this.page.body.classList.add(HIDING);
    const { frame, icon } = this;
    // The class on the body is set by now, so leaving early still keeps a later button hidden.
    // Beyond this point an open chat is folded up as well, and show() brings back the button
    // alone.
    if (!frame || !icon) return;
    frame.classList.remove('c-chat-widget-size');
    frame.classList.add('widget-hidden');
    icon.style.display = 'none';
  }

  private sendRestartMessageToIframe(userId: string, origin: string): void {
    // The origin is the one that sent 'connect', so the browser withholds the client's id if the
    // frame has moved to another site since. Without a frame nothing is sent.
    this.frame?.contentWindow?.postMessage({ type: 'restart', user_id: userId }, origin);
  }

  private get frame() {
    return this.page.querySelector<HTMLIFrameElement>('#c-chat-widget-iframe');
  }

  private get icon() {
    return this.page.getElementById('c-external-chat-icon');
  }
}
