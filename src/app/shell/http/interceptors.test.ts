/*
 * Runs both interceptors in one real HttpClient chain against Angular's testing backend, with
 * mocks in place of the app's services. Each test calls start() for a fresh set of mocks, sends a
 * request with call(), and flushes an answer or an error into it by hand. What the caller of the
 * request gets to see is gathered in heard, and the side effects are read from the mocks. Since
 * the tests flush themselves, they can change the session between a request and its answer.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { type Action, Store } from '@ngrx/store';
import { type Observable, Subject, of } from 'rxjs';
import { AppService } from '@core/app.service';
import { StoredLogin } from '@core/storage/stored-login';
import { TwoFactorFailedError, UnsupportedTwoFactorMethodError } from '@core/errors/login-errors';
import { SMS_FACTOR, secondFactorInterceptor } from './second-factor.interceptor';
import { unauthorizedInterceptor } from './unauthorized.interceptor';

const AUTHORIZE = 'https://member/v1/profile/authorize';

/**
 * The url is what the router reports, and the second factor takes the token of a link from it. The
 * default ask answers undefined, which counts as a code that was not accepted.
 */
function start(url = '/login', ask: () => Observable<boolean | undefined> = () => of(undefined)) {
  // Only the token 'member' belongs to the session here. getOpenAPIToken returns undefined, so
  // there is no earlier token to put back after a proof.
  const app = {
    getOpenAPIToken: vi.fn(),
    setOpenAPIToken: vi.fn(),
    removeOpenAPIToken: vi.fn(),
    leaveOpenapi: vi.fn(),
    isOfSession: vi.fn((token: string) => token === 'member'),
  };
  const navigate = vi.fn(() => Promise.resolve(true));
  const dispatched: string[] = [];
  const dispatch = ({ type }: Action) => void dispatched.push(type);
  const clear = vi.fn(() => of([]));
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([secondFactorInterceptor, unauthorizedInterceptor])),
      provideHttpClientTesting(),
      { provide: AppService, useValue: app },
      { provide: Router, useValue: { url, navigate } },
      { provide: SMS_FACTOR, useValue: ask },
      { provide: Store, useValue: { dispatch } },
      { provide: StoredLogin, useValue: { clear } },
    ],
  });
  // Bodies, errors and the completion share one list, so a test can check their order, and also
  // that nothing came at all.
  const heard: unknown[] = [];
  const call = (address = AUTHORIZE, token = 'member') => {
    TestBed.inject(HttpClient)
      .get(address, { headers: { Authorization: `Bearer ${token}` } })
      .subscribe({
        next: (body) => heard.push(body),
        error: (error: unknown) => heard.push(error),
        complete: () => heard.push('end'),
      });
    // expectOne throws unless exactly one request to this address is waiting; the test then
    // flushes the one it gets back.
    return TestBed.inject(HttpTestingController).expectOne(address);
  };
  return { app, navigate, dispatched, clear, heard, call };
}

describe('a second factor', () => {
  const answer = (...factors: string[]) => ({ code: 'ok', data: { access_token: 'member', factors } });

  it('holds the answer back until it is proved, with the token of a link meanwhile', () => {
    const proof = new Subject<boolean>();
    const { app, heard, call } = start('/reset?token=ma%2Fil%3D&code=1', () => proof);
    call().flush(answer('sms'));
    // The first call stores the access token of the answer, the second the token of the link. The
    // latter ends at the '&' and is decoded: 'ma%2Fil%3D' becomes 'ma/il='.
    expect(app.setOpenAPIToken.mock.calls).toEqual([['member'], ['ma/il=']]);
    expect(heard).toEqual([]);
    proof.next(true);
    // With no earlier token to return to, the link's token is removed rather than replaced.
    expect(app.removeOpenAPIToken).toHaveBeenCalledOnce();
    // The body has passed with the accepted proof; the end of the request waits until the proof
    // completes as well.
    proof.complete();
    expect(heard).toEqual([answer('sms'), 'end']);
  });

  // 'sms' fails because the default ask answers undefined. 'retina' fails before anybody is asked,
  // and the error carries the name of the factor.
  it.each([
    ['sms', new TwoFactorFailedError()],
    ['retina', new UnsupportedTwoFactorMethodError('retina')],
  ])('that is not proved fails the request: %s', (factor, error) => {
    const { heard, call } = start();
    call().flush(answer(factor));
    expect(heard).toEqual([error]);
  });

  it('of a client who has logged out meanwhile is asked of nobody', () => {
    const ask = vi.fn(() => of(true));
    const { app, heard, call } = start('/home', ask);
    const request = call();
    // The interceptor looks at the session twice: before the request goes out, when the token
    // still belongs to it, and again before it asks for the code.
    app.isOfSession.mockReturnValue(false);
    request.flush(answer('sms'));
    expect(heard).toEqual([new TwoFactorFailedError()]);
    expect(ask).not.toHaveBeenCalled();
  });

  it('takes no token from an answer that has none', () => {
    const { app, call } = start();
    call().flush({ code: 'ok', data: {} });
    expect(app.setOpenAPIToken).not.toHaveBeenCalled();
  });

  it('is no matter of other answers, and a refused login brings no token', () => {
    const { app, heard, call } = start();
    // The code is not the one of a successful login, so the token 'x' is ignored. Factors that are
    // not an array count as none, and the answer goes through.
    call().flush({ code: 'error', data: { access_token: 'x', factors: 'none' } });
    call('https://files/list.json').flush([1]);
    expect(app.setOpenAPIToken).not.toHaveBeenCalled();
    // Two bodies and two completions: neither answer was held back or changed.
    expect(heard).toHaveLength(4);
  });
});

describe('an unauthorized request', () => {
  it('ends the session and says nothing to its caller', async () => {
    const { app, navigate, dispatched, clear, heard, call } = start();
    call().flush(null, { status: 401, statusText: 'Unauthorized' });
    // The request ends only after the asynchronous leave() has finished, so once 'end' is heard
    // the checks below can run without waiting.
    await vi.waitFor(() => expect(heard).toEqual(['end']));
    expect(clear).toHaveBeenCalledOnce();
    expect(app.leaveOpenapi).toHaveBeenCalledOnce();
    // The order matters: the connection is marked as disconnected before the session is ended.
    expect(dispatched).toEqual([
      '[Connection] update',
      '[Session] Token Login Response',
      '[Session] Identity Response',
      '[Logs] clear',
      '[Logs] info',
    ]);
    expect(navigate).toHaveBeenCalledWith(['login'], { queryParams: { code: 401 } });
  });

  it('that another token has signed ends nothing else', () => {
    const { app, dispatched, clear, heard, call } = start();
    // The token is not of the session, so the request completes in the same step and nothing has
    // to be waited for.
    call(AUTHORIZE, 'former').flush(null, { status: 401, statusText: 'Unauthorized' });
    expect(heard).toEqual(['end']);
    expect([clear, app.leaveOpenapi].map((one) => one.mock.calls.length)).toEqual([0, 0]);
    expect(dispatched).toEqual([]);
  });

  it('is none that fails otherwise', () => {
    const { dispatched, heard, call } = start();
    call().flush(null, { status: 403, statusText: 'Forbidden' });
    // Any status but 401 is passed on to the caller as the error it was.
    expect(heard).toMatchObject([{ status: 403 }]);
    expect(dispatched).toEqual([]);
  });
});
