import { AccountType } from '@sdk/accounts/account';
import { openAccount } from '../accounts/opening';
import type { Sessions } from '../users/session';
import { ATTEMPTS, SMS_CODE, tokenOf, type Person } from '../users/people';
import type { World } from '../world';
import {
  Problem,
  open,
  signed,
  textOf,
  withFactors,
  type Call,
  type Operation,
  type Push,
} from './operations';
import { firstSteps, type VerificationStep } from './verification';

const HOUR = 3_600_000;

/** Login, second factors and verification of the personal area's clients. */
export class Profile {
  private readonly steps = new Map<Person, VerificationStep[]>();
  private readonly signedOut = new Set<Person>();

  constructor(
    private readonly world: World,
    private readonly sessions: Sessions,
    private readonly push: Push,
  ) {}

  readonly operations: readonly Operation[] = [
    open('POST /v1/profile/authorize', ({ body }) => this.authorize(body)),
    open('POST /v1/profile/authorize_external', ({ body }) => {
      const person = this.personOf(textOf(body, 'access_token'));
      if (!person) throw new Problem('The login has expired', { result: 'denied' });
      this.sessions.remember(person);
      return { access_token: tokenOf('trading', person) };
    }),
    open('POST /v1/profile/register', ({ body }) => this.register(body)),
    open('POST /v1/profile/reset_password/init', ({ body }) => {
      const person = this.world.people.find(textOf(body, 'email'));
      if (!person) return { reset_token: '' };
      const token = tokenOf('reset', person);
      console.log(`Password reset for ${person.email}: /reset?token=${token}&code=${SMS_CODE}`);
      return { reset_token: token };
    }),
    open('POST /v1/profile/reset_password/check', ({ body }) => {
      this.resetting(body);
      if (textOf(body, 'code') !== SMS_CODE) throw new Problem('The link has expired', { result: 'denied' });
      return {};
    }),
    open('POST /v1/profile/reset_password/confirm', ({ body }) => {
      const person = this.resetting(body);
      Object.assign(person, { password: textOf(body, 'new_password'), failures: 0 });
      return {};
    }),

    signed('GET /v1/profile/info', ({ person }) => ({
      first_name: person.user.firstName,
      last_name: person.user.lastName,
      email: person.email,
      jurisdiction: person.user.tags?.[0],
      factors: { sms: person.smsFactor },
    })),
    signed('POST /v1/profile/get_verifications', ({ person }) => ({ verifications: this.stepsOf(person) })),
    signed('GET /v1/profile/kyc_token', ({ person, query }) => ({
      token: `${tokenOf('member', person)}.${query.get('name') ?? ''}`,
    })),
    signed('GET /v1/profile/kyc_token_phone', ({ person }) => ({
      token: `${tokenOf('member', person)}.Phone`,
    })),
    signed('POST /v1/profile/verify_email', ({ person, body }) => {
      if (textOf(body, 'code') !== SMS_CODE) {
        throw new Problem('The code is not right', {}, 'errors/wrong_code');
      }
      this.complete(person, 'Email');
      return {};
    }),
    signed('POST /v1/profile/resend_code', () => ({})),
    signed('GET /v1/profile/factor/sms', () => ({})),
    signed('PUT /v1/profile/factor/sms', ({ body }) => ({
      result: textOf(body, 'code') === SMS_CODE ? 'success' : 'code_wrong',
    })),
    signed('POST /v1/profile/factor/sms', ({ person, body }) => {
      const isVerified = this.stepsOf(person).some(
        ({ name, status }) => name === 'Phone' && status === 'completed',
      );
      if (!isVerified) {
        throw new Problem('Confirm your phone number first', { result: 'phone_verification_needed' });
      }
      person.smsFactor = body['is_factor_required'] === true;
      return { result: 'success' };
    }),
    signed('POST /v1/profile/change_password', ({ person, body }) => {
      if (textOf(body, 'old_password') !== person.password) {
        throw new Problem('The old password is not right', { result: 'denied' });
      }
      person.password = textOf(body, 'new_password');
      return withFactors(person, { result: person.smsFactor ? 'pending_factors' : 'success' });
    }),
    signed('POST /v1/profile/logout', ({ person }) => {
      this.signedOut.add(person);
      return {};
    }),
  ];

  /** Whose bearer this is. */
  personOf(token: string): Person | undefined {
    const person = this.world.people.byToken('member', token);
    return person && !this.signedOut.has(person) ? person : undefined;
  }

  /** Ends a step of the verification, as the outside identity service does too. */
  complete(person: Person, name: string): void {
    const step = this.stepsOf(person).find((one) => one.name === name);
    if (!step) return;
    step.status = 'completed';
    this.push(person, 'VerificationControlNotification', step);
  }

  private authorize(body: Call['body']): object {
    const person = this.world.people.find(textOf(body, 'email'));
    if (!person?.isLk2) throw new Problem('There is no such client', { result: 'account_not_found' });
    if (person.failures >= ATTEMPTS) {
      const blocked_until = this.world.market.time + HOUR;
      throw new Problem('Too many attempts', { result: 'temporary_blocked', blocked_until });
    }
    if (person.failures >= 2 && !body['captcha_token']) {
      throw new Problem('Confirm that you are human', { result: 'captcha_needed' });
    }
    if (textOf(body, 'password') !== person.password) {
      person.failures++;
      throw new Problem('Wrong e-mail address or password', { result: 'denied' });
    }
    person.failures = 0;
    this.signedOut.delete(person);
    return withFactors(person, { access_token: tokenOf('member', person) });
  }

  private register(body: Call['body']): object {
    const email = textOf(body, 'email').toLowerCase();
    if (this.world.people.find(email)) {
      throw new Problem('This e-mail address is registered', { result: 'denied' });
    }
    const person = this.world.people.add(
      { email, firstName: 'New', lastName: 'Client', isLk2: true },
      textOf(body, 'password'),
    );
    openAccount(this.world, person, { name: 'Demo', type: AccountType.AT_DEMO_CFD });
    return { access_token: tokenOf('member', person) };
  }

  private resetting(body: Call['body']): Person {
    const person = this.world.people.byToken('reset', textOf(body, 'reset_token'));
    if (!person) throw new Problem('The link has expired', { result: 'denied' });
    return person;
  }

  private stepsOf(person: Person): VerificationStep[] {
    const steps = this.steps.get(person) ?? firstSteps();
    this.steps.set(person, steps);
    return steps;
  }
}
