/*
 * Sends requests through `injectSendOnce` and checks how they end: done, refused, unknown, or
 * given up before they were sent. The connection and the session run on the real reducers, so a
 * test breaks the line or changes the client by dispatching actions, while toasts, logger and
 * language are stubs. Time is faked, so that waits of seconds pass at once. `screen` supplies a
 * press and a way to leave: while the screen lives a press resolves to its outcome, and afterwards
 * to undefined, with a toast telling the outcome instead.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Store, provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, NEVER, Observable, Subject, of, throwError } from 'rxjs';
import { fill } from '@core/codec/record';
import { CommandError, ErrorPayload } from '@core/errors/command-error';
import { ResultCode } from '@core/errors/result-code';
import { appState, sessionIdentityUpdate, updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { commonReducer, connectionReducer, sessionReducer } from '@core/state/reducers';
import { LOGGER } from '@core/tokens';
import { LanguageService } from '@core/locale/language.service';
import { Refused } from '../status/failure-words';
import type { ToastMessage } from '../toast/toast-data';
import { ToastService } from '../toast/toast.service';
import { type Deed, Sender, injectSendOnce } from './send-once';

/**
 * Without a message this is a refusal that has no words of its own.
 */
const refusedWith = (code: ResultCode, message?: string) =>
  new CommandError(2000, code, fill(ErrorPayload, { message }));

describe('a request that can’t be taken back', () => {
  let store: Store;
  const showMessage = vi.fn((_: ToastMessage) => {});
  const dropOutcomes = vi.fn();

  beforeEach(() => {
    // Comes first, so that the services created below already see the fake clock.
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      providers: [
        provideStore({
          common: commonReducer,
          connection: connectionReducer('guest.example', (host) => host),
          session: sessionReducer,
        }),
        provideTranslateService(),
        { provide: LanguageService, useValue: { hasTranslation: () => false } },
        { provide: LOGGER, useValue: { error: vi.fn() } },
        { provide: ToastService, useValue: { showMessage, dropOutcomes, awaited: new Set() } },
      ],
    });
    store = TestBed.inject(Store);
    logIn('anna');
    line(ConnectionStatus.Ready);
    // The spies are shared by the tests, and are cleared after the log-in so that its calls aren't
    // counted with those of the test.
    showMessage.mockClear();
    dropOutcomes.mockClear();
  });
  afterEach(() => void vi.useRealTimers());

  const line = (status: ConnectionStatus) => store.dispatch(updateConnectionState({ status }));
  const logIn = (login: string) =>
    store.dispatch(
      sessionIdentityUpdate({ identityInfo: { login, isGuest: false, isLK2: false, shouldShowGuest: true } }),
    );

  /** A screen with a button, and what the button's work came to. */
  function screen() {
    @Component({ template: '' })
    class Screen {
      /**
       * Has to run in an injection context, which a field initializer of a component is.
       */
      readonly send = injectSendOnce();
    }
    const fixture = TestBed.createComponent(Screen);
    // The defaults make a deed over the app's own connection; `more` comes last and can override
    // any part of it.
    const press = <Answer>(request: Observable<Answer>, more: Partial<Deed<Answer>> = {}) =>
      fixture.componentInstance.send({ name: 'withdrawal', done: 'withdrawn', request, ...more });
    return { press, leave: () => fixture.destroy() };
  }

  // An answer counts as done only if it holds something. Completion without a value, null, a
  // time-out of the server and a 502 leave open whether the request was carried out, so they end
  // as unknown. A refusal shows its own words, or a translation key if it has none.
  it.each<[string, Observable<unknown>, string, string?]>([
    ['an answer', of({ id: 1 }), 'done'],
    ['none', EMPTY, 'unknown', 'utils.outcome-unknown'],
    ['an empty one', of(null), 'unknown', 'utils.outcome-unknown'],
    ['a refusal', throwError(() => refusedWith(ResultCode.ERR_LIMITS, 'Too much')), 'refused', 'Too much'],
    ['one without words', throwError(() => refusedWith(ResultCode.ERR_ERROR)), 'refused', 'error.trading.13'],
    ['one in the answer', throwError(() => new Refused('No money')), 'refused', 'No money'],
    ['a time-out of the server', throwError(() => refusedWith(ResultCode.ERR_TIMEOUT)), 'unknown'],
    [
      'a status of 422',
      throwError(() => new HttpErrorResponse({ status: 422, error: { msg: 'Too much' } })),
      'refused',
      'Too much',
    ],
    ['a status of 502', throwError(() => new HttpErrorResponse({ status: 502 })), 'unknown'],
  ])('ends with %s', async (_, request, state, text) => {
    const outcome = await screen().press(request);
    // The text is compared only in the rows that name one.
    expect(outcome).toMatchObject({ state, ...(text && { text }) });
    // The screen is still there and shows the outcome itself.
    expect(showMessage).not.toHaveBeenCalled();
  });

  it('is unknown as soon as the line breaks, and not for the personal area', async () => {
    const { press } = screen();
    const answer = new Subject<number>();
    // The first request depends on the app's connection. The second, marked `isWeb`, doesn't, so
    // its answer still counts after the break.
    const both = [press(NEVER), press(answer, { isWeb: true })];
    // Lets pending promises run, so that the requests are subscribed to by now. A `Subject` keeps
    // nothing for those who come late, and an earlier answer would be lost.
    await vi.advanceTimersByTimeAsync(0);
    line(ConnectionStatus.TemporaryDisconnected);
    answer.next(7);
    expect(await Promise.all(both)).toMatchObject([{ state: 'unknown' }, { state: 'done', answer: 7 }]);
  });

  it('is told in a toast once the client has left, and changes what it has to', async () => {
    const { press, leave } = screen();
    const answer = new Subject<number>();
    const onDone = vi.fn();
    const outcomes = [press(answer, { onDone }), press(NEVER)];
    await vi.advanceTimersByTimeAsync(0);
    leave();
    answer.next(7);
    line(ConnectionStatus.TemporaryDisconnected);
    // Leaving doesn't cancel the requests: both promises still resolve, but with undefined, as no
    // screen is left to show an outcome.
    expect(await Promise.all(outcomes)).toEqual([undefined, undefined]);
    // Runs even without the screen, since what the answer changes may concern the rest of the app.
    expect(onDone).toHaveBeenCalledWith(7);
    // The toasts come in the order of the outcomes. The success isn't sticky, but the unknown
    // outcome is, so that it can't go by unnoticed.
    expect(showMessage.mock.calls.map(([message]) => message)).toEqual([
      {
        isOutcome: true,
        payload: { severity: 'success', summary: 'withdrawal', detail: 'withdrawn', sticky: false },
      },
      {
        isOutcome: true,
        payload: {
          severity: 'error',
          summary: 'withdrawal',
          detail: 'utils.outcome-unknown',
          sticky: true,
        },
      },
    ]);
  });

  it('is told to no other client, and keeps him from nothing', async () => {
    const { press, leave } = screen();
    const answer = new Subject<number>();
    const onDone = vi.fn();
    const outcome = press(answer, { isWeb: true, subject: 'account opening', onDone });
    await vi.advanceTimersByTimeAsync(0);
    leave();
    // Cleared just before the other client logs in, so that the single call expected at the end
    // belongs to that change.
    dropOutcomes.mockClear();
    logIn('bert');
    // The request itself is still open, yet its subject no longer counts as under way for the new
    // client.
    expect(TestBed.inject(Sender).underWay().size).toBe(0);
    answer.next(7);
    expect(await outcome).toBeUndefined();
    // Joins the calls of both spies: the late answer led neither to a toast nor to `onDone`.
    expect([showMessage, onDone].flatMap(({ mock }) => mock.calls)).toEqual([]);
    expect(dropOutcomes).toHaveBeenCalledTimes(1);
  });

  describe('without a line', () => {
    let sent: boolean;
    // The function runs on subscription, so `sent` tells whether the request went out at all. It
    // emits without completing, so the outcome has to come from the first answer.
    const request = new Observable<number>((answers) => {
      sent = true;
      answers.next(1);
    });
    beforeEach(() => {
      sent = false;
      line(ConnectionStatus.TemporaryDisconnected);
    });

    it('waits for it', async () => {
      const outcome = screen().press(request);
      // Nine seconds lie within the ten that a request waits for the line.
      await vi.advanceTimersByTimeAsync(9_000);
      line(ConnectionStatus.Ready);
      expect([(await outcome)?.state, sent]).toEqual(['done', true]);
    });

    // The last case moves the clock without firing any timer. The line then comes back before the
    // ten-second timer has run, so the wait has to be judged by the clock as well.
    it.each<[string, (leave: () => void) => unknown]>([
      ['ten seconds', () => vi.advanceTimersByTimeAsync(10_000)],
      ['a pause', () => store.dispatch(appState({ applicationState: 'background' }))],
      ['the client leaves', (leave) => leave()],
      ['a sleep in which no timer ran', () => vi.setSystemTime(Date.now() + 60_000)],
    ])('is given up after %s', async (_, happens) => {
      const { press, leave } = screen();
      const outcome = press(request);
      // The request has been waiting for a second when the event of the case happens.
      await vi.advanceTimersByTimeAsync(1_000);
      await happens(leave);
      line(ConnectionStatus.Ready);
      const shown = await outcome;
      // After leaving there is no outcome to read, so the words are taken from the last toast. The
      // `in` check is there because not each kind of outcome has a text.
      const told = shown ? 'text' in shown && shown.text : showMessage.mock.lastCall?.[0].payload.detail;
      expect([told, sent]).toEqual(['tandix.request.offline', false]);
    });
  });

  it('names what is under way, until the last of one subject is answered', async () => {
    const { press } = screen();
    const { underWay } = TestBed.inject(Sender);
    const send = async () => {
      const answer = new Subject<number>();
      const outcome = press(answer, { subject: 'order TSLA.nq' });
      await vi.advanceTimersByTimeAsync(0);
      // Answers the request and returns the promise of its outcome, so that awaiting the call
      // waits until the request is over.
      return () => (answer.next(1), outcome);
    };
    const first = await send();
    // Sets the two requests ten seconds apart, so that their starting times can be told from each
    // other.
    vi.setSystemTime(Date.now() + 10_000);
    const second = await send();
    await first();
    // Both share one entry. With the first answered it stays for the second and bears that one's
    // start, which is still the present time on the fake clock.
    expect([...underWay()]).toEqual([['order TSLA.nq', Date.now()]]);
    await second();
    expect(underWay().size).toBe(0);
  });
});
