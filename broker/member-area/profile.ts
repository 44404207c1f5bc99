/*
 * Carries out the personal area's operations for login, registration, password reset and
 * verification. A right password yields a bearer that counts as half a login until its SMS step is
 * done, and `personOf` does not accept it before. `hold` either runs such a closing step at once
 * or keeps it under the bearer until `checkSms` brings the code. All state is in memory, in maps
 * by person or by token, and clients hear of a changed verification step through `push`.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import { profileOperations } from '@core/rest/profile';
import { AccountType } from '@sdk/accounts/account';
import { openAccount } from '../accounts/opening';
import { HOUR } from '../market/schedule';
import { Gate } from '../server/gate';
import type { Sessions } from '../users/session';
import { ATTEMPTS, SMS_CODE, tokenOf, type Person } from '../users/people';
import type { World } from '../world';
import { Problem, answer, textOf, type Call, type Push } from './operations';
import type { SmsSteps } from './sms-steps';
import { beginsVerified, completedSteps, firstSteps, type VerificationStep } from './verification';

/**
 * Milliseconds of the process's timer, not of the market's clock.
 */
const REVIEW_TIME = 3000;

/** Login, second factors and verification of the personal area's clients. */
export class Profile {
  /**
   * Filled by `register` or on first use by `stepsOf`. The steps in it are changed in place.
   */
  private readonly steps = new Map<Person, VerificationStep[]>();
  /** The bearers of logins that are over. */
  private readonly signedOut = new Set<string>();
  /** By the bearer of a login whose password was right, and whose code has not come yet. */
  private readonly halfIn = new Map<string, Person>();
  /** By the token of a link that has not been used. */
  private readonly resets = new Map<string, Person>();
  readonly reviews = new Gate();

  constructor(
    private readonly world: World,
    private readonly sessions: Sessions,
    private readonly push: Push,
    private readonly sms: SmsSteps,
  ) {}

  readonly operations = answer(profileOperations, {
    authorize: ({ body }) => this.authorize(body),
    authorizeExternal: ({ body }) => {
      // Exchanges a bearer of the personal area for a token of the trading kind. Half a login gets
      // none, because `personOf` does not find it.
      const person = this.personOf(textOf(body, 'access_token'));
      if (!person) throw new Problem('The login has expired or is not confirmed', { result: 'denied' });
      this.sessions.remember(person);
      return { access_token: tokenOf('trading', person) };
    },
    register: ({ body }) => this.register(body),
    resetPasswordInit: ({ body }) => {
      const person = this.world.people.find(textOf(body, 'email'));
      if (!person) return { reset_token: '' };
      const token = randomUUID();
      this.resets.set(token, person);
      console.log(`Password reset for ${person.email}: /reset?token=${token}&code=${SMS_CODE}`);
      return { reset_token: token };
    },
    resetPasswordCheck: ({ body }) => {
      this.resetting(body);
      if (textOf(body, 'code') !== SMS_CODE) throw new Problem('The link has expired', { result: 'denied' });
      return {};
    },
    resetPasswordConfirm: ({ body }) => {
      const person = this.resetting(body);
      const bearer = textOf(body, 'reset_token');
      // The reset token takes the place of a bearer, so a client with the factor sends the code
      // under it. The link is used up only when the step runs. Setting `failures` to 0 also lifts
      // a block, since `refuseWhileBlocked` looks at that count first.
      return this.sms.hold({ person, bearer }, {}, () => {
        Object.assign(person, { password: textOf(body, 'new_password'), failures: 0 });
        this.resets.delete(bearer);
      });
    },

    getInfo: ({ person }) => ({
      first_name: person.user.firstName ?? '',
      last_name: person.user.lastName ?? '',
      email: person.email,
      jurisdiction: person.user.tags?.[0] ?? '',
      factors: { sms: person.smsFactor },
    }),
    getVerifications: ({ person }) => ({ verifications: this.stepsOf(person) }),
    getKYCToken: ({ person, query }) => ({
      token: `${tokenOf('member', person)}.${query.get('name') ?? ''}`,
    }),
    getKYCPhoneToken: ({ person }) => ({
      token: `${tokenOf('member', person)}.Phone`,
    }),
    verifyEmail: ({ person, body }) => {
      if (textOf(body, 'code') !== SMS_CODE) {
        throw new Problem('The code is not right', {}, 'errors/wrong_code');
      }
      this.mark(person, 'Email', 'completed');
      return {};
    },
    resendCode: () => ({}),
    resendSms: () => ({}),
    checkSms: (call) => ({ result: this.sms.check(call, textOf(call.body, 'code')) }),
    setSmsFactor: (call) => {
      const { person, body } = call;
      const isVerified = this.stepsOf(person).some(
        ({ name, status }) => name === 'Phone' && status === 'completed',
      );
      if (!isVerified) {
        throw new Problem('Confirm your phone number first', { result: 'phone_verification_needed' });
      }
      // What counts is the factor as it stands before the change: switching it on takes effect at
      // once, switching it off waits for a code. Anything but a literal `true` switches it off.
      return this.sms.hold(call, {}, () => (person.smsFactor = body['is_factor_required'] === true));
    },
    changePassword: (call) => {
      const { person, body } = call;
      if (textOf(body, 'old_password') !== person.password) {
        throw new Problem('The old password is not right', { result: 'denied' });
      }
      // Tells the client which way `hold` goes: the password has changed already, or changes once
      // the code has come.
      const result = person.smsFactor ? 'pending_factors' : 'success';
      return this.sms.hold(call, { result } as const, () => (person.password = textOf(body, 'new_password')));
    },
    logout: ({ bearer }) => {
      this.signedOut.add(bearer);
      return {};
    },
  });

  /** Whose bearer this is. */
  personOf(token: string): Person | undefined {
    // Asked before the lookup, which is not told that a login is over or only half done.
    if (this.signedOut.has(token) || this.halfIn.has(token)) return undefined;
    return this.world.people.byToken('member', token);
  }

  /** Whose code a token is good for, and nothing else: that of a login, or of the link of a reset. */
  provingOf(token: string): Person | undefined {
    return this.halfIn.get(token) ?? this.resets.get(token);
  }

  /** What the outside identity service does with a step that was handed in. */
  async review(person: Person, name: string, isGood: boolean): Promise<void> {
    // A failure is told at once. A good step is pending first, then completed after the wait and
    // once the gate lets it through.
    if (!isGood) return this.mark(person, name, 'failed');
    this.mark(person, name, 'pending');
    // Without a reference the timer does not keep the process alive when all else has ended.
    await setTimeout(REVIEW_TIME, undefined, { ref: false });
    await new Promise<void>((done) => this.reviews.pass(done));
    this.mark(person, name, 'completed');
  }

  private mark(person: Person, name: string, status: VerificationStep['status']): void {
    const step = this.stepsOf(person).find((one) => one.name === name);
    // A name the client has no step for is passed over, such as the questionnaire of one who
    // registered here.
    if (!step) return;
    step.status = status;
    this.push(person, 'VerificationControlNotification', step);
  }

  private authorize(body: Call['body']) {
    const person = this.world.people.find(textOf(body, 'email'));
    if (!person?.isLk2) throw new Problem('There is no such client', { result: 'account_not_found' });
    // Comes before the captcha and the password, so during a block even the right password is
    // refused.
    this.refuseWhileBlocked(person);
    // Two wrong passwords are free, the third try needs a captcha token. A try refused here does
    // not count as a failure.
    if (person.failures >= 2 && !body['captcha_token']) {
      throw new Problem('Confirm that you are human', { result: 'captcha_needed' });
    }
    if (textOf(body, 'password') !== person.password) {
      if (++person.failures >= ATTEMPTS) person.blockedUntil = this.world.market.time + HOUR;
      // The failure that reaches the limit is answered as a block already, not as a wrong
      // password.
      this.refuseWhileBlocked(person);
      throw new Problem('Wrong e-mail address or password', { result: 'denied' });
    }
    person.failures = 0;
    // The random part gives each login a bearer of its own, so that ending or confirming one
    // leaves the client's others alone.
    const bearer = tokenOf('member', person, randomUUID());
    // Must come before `hold`, which runs the step at once for a client without the factor. The
    // other way round, the entry would be made after its removal and the bearer would never become
    // valid.
    this.halfIn.set(bearer, person);
    return this.sms.hold({ person, bearer }, { access_token: bearer }, () => this.halfIn.delete(bearer));
  }

  private refuseWhileBlocked(person: Person): void {
    if (person.failures < ATTEMPTS) return;
    const { blockedUntil: blocked_until = 0 } = person;
    if (this.world.market.time < blocked_until) {
      throw new Problem('Too many attempts', { result: 'temporary_blocked', blocked_until });
    }
    // The block has run out: the count starts anew, and with it the two tries without a captcha.
    person.failures = 0;
  }

  private register(body: Call['body']) {
    if (this.sessions.captcha && !body['captcha_token']) {
      throw new Problem('Confirm that you are human', { result: 'captcha_needed' });
    }
    const email = textOf(body, 'email').toLowerCase();
    if (this.world.people.find(email)) {
      throw new Problem('This e-mail address is registered', { result: 'denied' });
    }
    const person = this.world.people.add(
      { email, firstName: 'New', lastName: 'Client', isLk2: true },
      textOf(body, 'password'),
    );
    this.steps.set(
      person,
      firstSteps().filter(({ name }) => name !== 'Questionnaire'),
    );
    openAccount(this.world, person, { name: 'Demo', type: AccountType.AT_DEMO_CFD });
    return { access_token: tokenOf('member', person) };
  }

  private resetting(body: Call['body']): Person {
    const person = this.resets.get(textOf(body, 'reset_token'));
    if (!person) throw new Problem('The link has expired', { result: 'denied' });
    return person;
  }

  private stepsOf(person: Person): VerificationStep[] {
    // The list is stored even when it is only read, so that `mark` later changes the same objects
    // that `getVerifications` returns.
    const steps = this.steps.get(person) ?? (beginsVerified(person) ? completedSteps() : firstSteps());
    this.steps.set(person, steps);
    return steps;
  }
}
