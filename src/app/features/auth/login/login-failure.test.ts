/*
 * Checks how failed logins are worded. The first table runs errors of each kind through
 * `loginFailure` and compares the translated header and text; the second looks only at the key
 * that `loginAttempts` picks. Real translation is used with a small set of texts, so a wrong key
 * or a missing parameter shows up as a wrong sentence.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { fill } from '@core/codec/record';
import { ApiError } from '@core/errors/api-error';
import { CommandError, ErrorPayload, FieldError } from '@core/errors/command-error';
import { TwoFactorFailedError } from '@core/errors/login-errors';
import { ResultCode } from '@core/errors/result-code';
import { injectRefusalText } from '@ui/status/refusal-text';
import { loginAttempts, loginFailure } from './login-failure';

/**
 * Builds a refusal by the trading server. The order of the errors matters, because `loginFailure`
 * words the last one; with none given, the general text has to step in.
 */
const refused = (code: number, ...errors: { code?: string; message?: string }[]) =>
  new CommandError(96, code, fill(ErrorPayload, { fieldErrors: errors.map((one) => fill(FieldError, one)) }));
const blocked = (payload: object) => new ApiError('temporary_blocked', 'Too many', payload);
/**
 * Months count from 0, so 10 is November and the banner reads 14:11:2023. The moment is built from
 * local time and formatted in local time, so the expected text doesn't depend on the machine's
 * time zone.
 */
const until = new Date(2023, 10, 14, 22, 13).getTime();

/** Header and text, as the banner would show them. */
function shown(error: unknown) {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const translations = TestBed.inject(TranslateService);
  translations.setTranslation('en', {
    'utils.verbatim': '{{text}}',
    'error.lk.errors/known': 'Our words',
    'components.login.WrongCredentialsHeader': 'Wrong',
    'components.login.WrongCredentials': 'No field',
    'components.login.AuthenticationErrorHeader': 'Failed',
    'components.register.unxpectedErr.secondary': 'Try again',
    'components.login.TemporaryBlockedHeader': 'Blocked',
    'components.login.TemporaryBlockedBody': 'Until {{blocked_until}}',
    'components.login.TemporaryBlockedOpenEnd': 'For a while',
  });
  // A key without an entry is returned as it stands, which is why the expected text of the
  // two-factor case is "2fa failed".
  translations.use('en');
  // `injectRefusalText` injects, so it has to run inside an injection context.
  const notice = loginFailure(error, TestBed.runInInjectionContext(injectRefusalText));
  // No notice gives undefined, and a notice without a text keeps undefined in second place. The
  // table can thus tell "no banner" from "a banner with only a header", as for `{}`.
  return (
    notice && [notice.header, notice.text].map((key) => key && translations.instant(key, notice.textParams))
  );
}

// In the case with two field errors the first has a translation and the last has none: the
// expected "Last" proves that the last one wins, even with the server's own words. The timeout has
// a message but is not among the wrong credentials, so no banner comes of it. The end of a block
// is tried as a number and as a string, and must read the same.
it.each<[unknown, unknown]>([
  [refused(ResultCode.ERR_SECURITY, { code: 'errors/known', message: 'Theirs' }), ['Wrong', 'Our words']],
  [
    refused(ResultCode.ERR_NOT_FOUND, { code: 'errors/known' }, { code: 'new', message: 'Last' }),
    ['Wrong', 'Last'],
  ],
  [refused(ResultCode.ERR_MANDATORY_FIELD), ['Wrong', 'No field']],
  [refused(ResultCode.ERR_ACCESS_DENIED, {}), ['Wrong', 'No field']],
  [refused(ResultCode.ERR_TIMEOUT, { message: 'Late' }), undefined],
  [blocked({ blocked_until: until }), ['Blocked', 'Until 14:11:2023 - 22:13']],
  [blocked({ blocked_until: String(until) }), ['Blocked', 'Until 14:11:2023 - 22:13']],
  [blocked({}), ['Blocked', 'For a while']],
  [new ApiError('denied', 'No way', null), ['Failed', 'No way']],
  [{ code: 'error', msg: 'Bare envelope', data: {} }, ['Failed', 'Bare envelope']],
  [new HttpErrorResponse({ status: 0, url: 'https://member/authorize' }), ['Failed', 'Try again']],
  [new TwoFactorFailedError(), ['Failed', '2fa failed']],
  [{}, ['Failed', undefined]],
])('words failure %#', (error, texts) => expect(shown(error)).toEqual(texts));

// Zero attempts left are told of even when the warning is switched off. Two are told of only when
// it is on, and a warning without a count gives nothing.
it.each([
  [{ showAttemptsWarning: true, attemptsRemaining: 2 }, 'components.login.RemAttemptsWarning'],
  [{ showAttemptsWarning: false, attemptsRemaining: 2 }, undefined],
  [{ showAttemptsWarning: false, attemptsRemaining: 0 }, 'components.login.RemAttemptsError'],
  [{ showAttemptsWarning: true }, undefined],
])('tells of the attempts in %j', (payload, text) => {
  // The reset action is never called here, so an empty function will do.
  const error = new CommandError(96, ResultCode.ERR_SECURITY, fill(ErrorPayload, payload));
  expect(loginAttempts(error, () => {})?.text).toBe(text);
});
