/*
 * Checks the REST clients end to end against Angular's HTTP testing backend, so that no request
 * leaves the process. Each test builds its clients through TestBed, calls an operation and looks
 * at the request that results, or answers it and looks at what the subscriber gets. The helper
 * `sent` subscribes, takes the pending request and reduces it to the parts compared here. The
 * variable `token` is shared by the tests and the configuration's credential function, which reads
 * it at the time of the request.
 */
import { HttpParams, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';
import { ApiConfiguration } from './api-configuration';
import { NewsApi, ProfileApi, WalletApi } from './apis';
import { addToHttpParams } from './query-parameters';
import { BASE_PATH } from './rest-api';
import { unwrapRestResponse } from './unwrap-rest-response';

/**
 * Set before each test and emptied by one of them; the configuration holds a function over it, not
 * its value.
 */
let token: string | undefined;
const http = () => TestBed.inject(HttpTestingController);

beforeEach(() => {
  token = 'secret';
  const configuration = new ApiConfiguration({
    basePath: 'https://member',
    credentials: { Lk2Token: () => token },
  });
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      { provide: ApiConfiguration, useValue: configuration },
    ],
  });
});

/**
 * A function, because injecting builds the test module: it has to run after `beforeEach` and after
 * any `overrideProvider` in the test itself.
 */
const api = () => ({
  news: TestBed.inject(NewsApi),
  profile: TestBed.inject(ProfileApi),
  wallet: TestBed.inject(WalletApi),
});
/** What goes out when somebody subscribes. */
function sent(call: Observable<unknown>) {
  // Without a subscriber HttpClient sends nothing, and `expectOne` would find no request. It also
  // takes the request off the open list, which is why one test can call `sent` several times.
  call.subscribe();
  const { request } = http().expectOne(() => true);
  const { method, urlWithParams, body, headers, responseType } = request;
  return {
    request: `${method} ${urlWithParams}`,
    body,
    responseType,
    // Gives null for a header that was not set.
    header: (name: string) => headers.get(name),
  };
}

it('puts parameters where they belong, each encoded', () => {
  const { news, wallet } = api();
  expect(sent(news.getNews({ symbol: 'BRK/B #1', max: 0 })).request).toBe(
    'GET https://member/v1/news/BRK%2FB%20%231?max=0',
  );
  expect(sent(wallet.cancelTransaction({ account: 7, id: '$&{account}' })).request).toBe(
    'DELETE https://member/v1/wallet/7/transaction/%24%26%7Baccount%7D',
  );
  expect(sent(wallet.getTransactions({ account: 7 })).request).toBe(
    'GET https://member/v1/wallet/7/transaction',
  );
  // Midnight at +03:00 is 21:00 UTC of the day before, so 2026-05-01 goes out as 2026-04-30. The
  // null limit leaves no trace in the query, whereas the `max: 0` above is kept.
  const filter = {
    account: 7,
    creationTimeFrom: new Date('2026-05-01T00:00+03:00'),
    limit: null,
    sortBy: '+a:b',
  };
  expect(sent(wallet.getTransactions(filter)).request).toBe(
    'GET https://member/v1/wallet/7/transaction?creation_time_from=2026-04-30&sort_by=%2Ba%3Ab',
  );
});

it('sends a body as JSON, and nothing of the kind without one', () => {
  const { profile, wallet } = api();
  const createDepositRequestBody = { amount: '250' };
  const deposit = sent(wallet.createDeposit({ account: 7, createDepositRequestBody }));
  // The body is still an object at this point; turning it into JSON text is left to the HTTP
  // backend.
  expect([deposit.body, deposit.header('Content-Type')]).toEqual([{ amount: '250' }, 'application/json']);
  const logout = sent(profile.logout());
  expect([logout.body, logout.header('Content-Type')]).toEqual([null, null]);
});

it('gives up on a server that never answers', () => {
  api().profile.getInfo().subscribe();
  expect(http().expectOne(() => true).request.timeout).toBe(60_000);
});

it('carries the token of the moment, and only where it is asked for', () => {
  const { profile, wallet } = api();
  expect(sent(profile.getInfo()).header('Authorization')).toBe('Bearer secret');
  expect(sent(wallet.getWithdrawCommission({ value: '1' })).header('Authorization')).toBeNull();
  // An empty token counts as none: the header is left out rather than sent as a bare "Bearer ".
  // The same configuration serves both calls, so the credential can't have been remembered from
  // the first.
  token = '';
  expect(sent(profile.getInfo()).header('Authorization')).toBeNull();
});

it('throws at the call when a parameter is missing', () => {
  const { wallet } = api();
  // Wraps the call in a function for `toThrow`. Nothing subscribes here, so the error has to come
  // from the call itself and not through the stream.
  const missing = (parameters: object) => () =>
    wallet.createDeposit(parameters as Parameters<typeof wallet.createDeposit>[0]);
  const message = (name: string) =>
    `Required parameter ${name} was null or undefined when calling createDeposit.`;
  expect(missing({})).toThrow(message('account'));
  expect(missing({ account: 7, createDepositRequestBody: null })).toThrow(
    message('createDepositRequestBody'),
  );
});

it.each([
  [undefined, 'application/json', 'json'],
  ['text/plain', 'text/plain', 'text'],
  ['text/json', 'text/json', 'text'],
  ['application/pdf', 'application/pdf', 'blob'],
  ['application/problem+json', 'application/problem+json', 'json'],
  ['application/json; charset=utf-8', 'application/json; charset=utf-8', 'json'],
])('reads an answer to %s', (wanted, accept, type) => {
  // `getInfo` takes no parameters, so its arguments begin with `observe`. Without a wanted type
  // the options are empty and the default Accept applies.
  const request = sent(
    api().profile.getInfo('body', false, wanted === undefined ? {} : { httpHeaderAccept: wanted }),
  );
  expect([request.header('Accept'), request.responseType]).toEqual([accept, type]);
});

it('flattens a record into the names of its own properties', () => {
  const flat = (value: unknown) => addToHttpParams(new HttpParams(), value, 'filter').toString();
  // An array repeats its key, a nested record joins names with a dot, and null is dropped. An
  // array at the top counts as a record too and loses the name "filter", hence the two errors
  // below.
  expect(flat({ a: 1, b: { c: [2, 3], d: null } })).toBe('a=1&b.c=2&b.c=3');
  expect(() => flat([1])).toThrow('key may not be null if value is not object or array');
  expect(() => flat([new Date()])).toThrow('key may not be null if value is Date');
});

it('gives a configuration without an address the one that the app names', () => {
  const configuration = new ApiConfiguration();
  // Overrides must come before the first injection, since TestBed refuses them once the module is
  // built.
  TestBed.overrideProvider(ApiConfiguration, { useValue: configuration });
  TestBed.overrideProvider(BASE_PATH, { useValue: ['https://other', 'https://third'] });
  expect(sent(api().profile.logout()).request).toBe('POST https://other/v1/profile/logout');
  expect(configuration.basePath).toBe('https://other');
});

it('tells a reported failure whole', () => {
  const outcome: unknown[] = [];
  const ask = () =>
    api()
      .profile.getInfo()
      .pipe(unwrapRestResponse())
      .subscribe({ next: (info) => outcome.push(info), error: (failure) => outcome.push(failure) });
  const refusal = { code: 'error', msg: 'No', data: { result: 'denied' } };
  // Asks anew for each answer, because a request's stream ends with its answer or its error. The
  // refusal arrives as the same envelope, with code and message, not just its `data`.
  for (const answer of [{ code: 'ok', msg: '', data: { email: 'a@b.co' } }, refusal]) {
    ask();
    http()
      .expectOne(() => true)
      .flush(answer);
  }
  expect(outcome).toEqual([{ email: 'a@b.co' }, refusal]);
});
