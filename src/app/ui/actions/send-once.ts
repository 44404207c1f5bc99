import { DestroyRef, ElementRef, Injectable, computed, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { distinctUntilChanged, filter, fromEvent, map, merge, type Observable, takeUntil, timer } from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { TwoFactorFailedError } from '@core/errors/login-errors';
import { answerOf } from '@core/network/answer-of';
import { ConnectionStatus } from '@core/state/connection-status';
import { CoreStoreService } from '@core/state/core-store.service';
import { selectIdentity } from '@core/state/selectors';
import { LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { injectFailureWords, isRefusal } from '../status/failure-words';
import type { ToastData } from '../toast/toast-data';
import { ToastService } from '../toast/toast.service';
import { injectPathWatch } from './path-watch';

/** How long a request waits for the line. Later it would meet another price than the one that the client saw. */
const PATIENCE_MS = 10_000;
/** How long after the answer a notification may still tell the outcome. */
const NOTIFIED_WITHIN_MS = 3000;

/** What became of a request that can't be taken back. The texts are ready to show. */
export type Outcome<Answer> =
  | { readonly state: 'done'; readonly answer: Answer }
  /** By the server, in so many words. `text` is empty if the client himself has given it up. */
  | { readonly state: 'refused'; readonly text: string; readonly failure: unknown }
  /** It may have been carried out. */
  | { readonly state: 'unknown'; readonly text: string }
  | { readonly state: 'unsent'; readonly text: string };

export interface Deed<Answer> {
  readonly request: Observable<Answer>;
  /** To the personal area, which needs no line to the trading server. */
  readonly isWeb?: boolean;
  /** When the figures that the client confirms last moved; left out where they still do. */
  readonly asOf?: number | undefined;
  /** Whether the answer brings what it should; else the outcome is unknown. Any value does, unless told otherwise. */
  readonly isWhole?: (answer: Answer) => boolean;
  /** Called on a success, wherever the client is by then, but not if another client has come. */
  readonly onDone?: (answer: Answer) => void;
  /** What it is about, for `Sender.underWay`. */
  readonly subject?: string;
  /** A translation key: the heading of the toast for a client who has left. */
  readonly name: string;
  /**
   * A translation key: what that toast says of a success. Left out where something else tells of it: then none
   * comes.
   */
  readonly done?: string;
  /** For a button that has no place to show an outcome: the toast comes to a client who has stayed, too. */
  readonly isToast?: boolean;
  /** Makes the toast in place of `name` and `done`. It gives nothing where a notification tells the same. */
  readonly toast?: (outcome: Outcome<Answer>) => ToastData | undefined;
}

/** Gives nothing once the client has left: he reads the outcome in a toast. */
export type SendOnce = <Answer>(deed: Deed<Answer>) => Promise<Outcome<Answer> | undefined>;

/** Sends what can't be taken back: once, to its end, and with an outcome that reaches the client wherever he is. */
@Injectable({ providedIn: 'root' })
export class Sender {
  private readonly core = inject(CoreStoreService);
  private readonly toasts = inject(ToastService);
  private readonly translations = inject(TranslateService);
  private readonly wordsOf = injectFailureWords();
  private readonly logger = inject(LOGGER);
  private readonly page = inject(WindowRef).NativeWindow;
  private readonly lost$ = this.core.connectionStatus$.pipe(
    filter((status) => status !== ConnectionStatus.Ready),
  );
  private readonly unanswered = signal<readonly (readonly [subject: string, sentAt: number])[]>([]);
  /** The login of whoever is there, also while the line is gone; empty for a guest. */
  private client = '';

  /** The subjects of all requests without an answer yet, and when the last of each was sent. */
  readonly underWay = computed((): ReadonlyMap<string, number> => new Map(this.unanswered()));

  /** When the line was last lost: since then no figure has moved. */
  lostAt = 0;

  constructor() {
    this.core.connectionStatus$
      .pipe(
        map((status) => status === ConnectionStatus.Ready),
        distinctUntilChanged(),
        filter((isReady) => !isReady),
      )
      .subscribe(() => (this.lostAt = Date.now()));
    inject(Store)
      .select(selectIdentity)
      .pipe(filter((identity) => identity !== undefined))
      .subscribe((identity) => {
        const client = identity && !identity.isGuest ? identity.login : '';
        if (client === this.client) return;
        this.client = client;
        this.toasts.dropOutcomes();
        this.unanswered.set([]);
      });
  }

  async send<Answer>(deed: Deed<Answer>, leaving: AbortSignal): Promise<Outcome<Answer> | undefined> {
    const { client } = this;
    this.toasts.awaited.add(leaving);
    const outcome = await this.outcomeOf(deed, leaving);
    setTimeout(() => this.toasts.awaited.delete(leaving), NOTIFIED_WITHIN_MS);
    // before `onDone`, which may end his session
    const isStillHim = client === this.client;
    if (outcome.state === 'done' && isStillHim) deed.onDone?.(outcome.answer);
    if (!leaving.aborted && !deed.isToast) return outcome;
    const toast = deed.toast ? deed.toast(outcome) : this.toastOf(deed, outcome);
    // whoever is there by now must not read of another one's money
    if (toast && isStillHim) this.tell(toast, outcome);
    return undefined;
  }

  private async outcomeOf<Answer>(deed: Deed<Answer>, leaving: AbortSignal): Promise<Outcome<Answer>> {
    if (!(await this.isLineThere(deed, leaving)))
      return { state: 'unsent', text: this.translations.instant('tandix.request.offline') };
    const { subject, request, isWhole } = deed;
    const entry = subject && ([subject, Date.now()] as const);
    if (entry) this.unanswered.update((entries) => [...entries, entry]);
    try {
      const answer = await answerOf(deed.isWeb ? request : request.pipe(takeUntil(this.lost$)));
      if (answer !== undefined && answer !== null && (isWhole?.(answer) ?? true))
        return { state: 'done', answer };
    } catch (failure) {
      if (failure instanceof TwoFactorFailedError) return { state: 'refused', text: '', failure };
      this.logger.error(failureText(failure));
      if (isRefusal(failure)) return { state: 'refused', text: this.wordsOf(failure), failure };
    } finally {
      this.unanswered.update((entries) => entries.filter((other) => other !== entry));
    }
    return { state: 'unknown', text: this.translations.instant('utils.outcome-unknown') };
  }

  private async isLineThere<Answer>({ isWeb, asOf }: Deed<Answer>, leaving: AbortSignal): Promise<boolean> {
    if (!this.page.navigator.onLine) return false;
    if (isWeb) return true;
    const latest = (asOf ?? Date.now()) + PATIENCE_MS;
    const pause$ = this.core.applicationState$.pipe(filter((state) => state === 'background'));
    const leaving$ = fromEvent(leaving, 'abort');
    const ready = await answerOf(
      this.core.onceReady$.pipe(takeUntil(merge(timer(latest - Date.now()), pause$, leaving$))),
    );
    // the timers of a device that slept have slept too
    return ready !== undefined && Date.now() <= latest;
  }

  private toastOf<Answer>({ name, done }: Deed<Answer>, outcome: Outcome<Answer>): ToastData | undefined {
    const summary: string = this.translations.instant(name);
    if (outcome.state !== 'done')
      return outcome.text ? { severity: 'error', summary, detail: outcome.text } : undefined;
    return done ? { severity: 'success', summary, detail: this.translations.instant(done) } : undefined;
  }

  private tell(toast: ToastData, { state }: Outcome<unknown>): void {
    // nobody looks at a hidden page
    const sticky = state !== 'done' || this.page.document.hidden;
    this.toasts.showMessage({ payload: { ...toast, sticky }, isOutcome: true });
  }
}

/**
 * For whatever has a button that sends something that can't be taken back. Make it where `inject` works. An outcome
 * comes back as long as the client is where he tapped: that component stands, and so does the dialog around it. For a
 * service, he is there as long as the address has the same path.
 */
export function injectSendOnce(): SendOnce {
  const sender = inject(Sender);
  const host = inject<ElementRef<HTMLElement>>(ElementRef, { optional: true })?.nativeElement;
  const watch = host ? injectShownWatch(host) : injectPathWatch();
  return (deed) => sender.send(deed, watch());
}

function injectShownWatch(host: HTMLElement): () => AbortSignal {
  const life = inject(DestroyRef);
  return () => {
    const left = new AbortController();
    const leave = () => left.abort();
    host.closest('ion-modal')?.addEventListener('ionModalWillDismiss', leave);
    if (life.destroyed) leave();
    else life.onDestroy(leave);
    return left.signal;
  };
}
