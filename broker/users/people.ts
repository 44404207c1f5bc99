import { createHash } from 'node:crypto';
import { fill } from '@core/codec/record';
import { AuthResult } from '@sdk/users/login';
import { User } from '@sdk/users/user';
import { instanceId } from '../ids';

export interface Person {
  readonly login: string;
  readonly email: string;
  password: string;
  user: User;
  /** What stands between the password and the login. */
  readonly factor: AuthResult;
  /** Belongs to the personal area with a REST server of its own. */
  readonly isLk2: boolean;
  /** Of the personal area: a code by text message is asked for. */
  smsFactor: boolean;
  failures: number;
  /** Of the personal area: when the block after too many wrong passwords ends. */
  blockedUntil?: number;
}

/** Everybody's, and the code that would come by text message. They open nothing but this program. */
export const PASSWORD = 'orvexa';
export const SMS_CODE = '1234';
/** Ends a login's wait for a code; the personal area takes it for one that has expired. */
export const START_OVER_CODE = '0000';
export const PHONE = '+4917012344567';
export const BIRTHDAY = '01.02.1990';
export const TOTP_SECRET = 'JBSWY3DPEHPK3PXP';

/** After so many wrong passwords a login is blocked; after two of them a captcha is asked for. */
export const ATTEMPTS = 5;

interface Introduction {
  email: string;
  firstName: string;
  lastName: string;
  country?: string;
  factor?: AuthResult;
  isLk2?: boolean;
  smsFactor?: boolean;
  rememberMe?: boolean;
  failures?: number;
}

export const introductions: readonly Introduction[] = [
  // real, demo, netting, cash and euro accounts with a long history
  {
    email: 'trader@orvexa.test',
    firstName: 'Alexandra',
    lastName: 'Bergström',
  },
  // asks for the code of a text message
  {
    email: 'sms@orvexa.test',
    firstName: 'Samir',
    lastName: 'Okafor',
    factor: AuthResult.WaitForCode,
  },
  // asks for the last digits of the phone number and the birthday
  {
    email: 'device@orvexa.test',
    firstName: 'Dana',
    lastName: 'Novak',
    factor: AuthResult.WaitForEquipment,
  },
  // asks for the code of an authenticator app
  {
    email: 'code@orvexa.test',
    firstName: 'Cora',
    lastName: 'Lindqvist',
    factor: AuthResult.WaitForTotpCode,
  },
  // asks to choose between two jurisdictions
  {
    email: 'region@orvexa.test',
    firstName: 'Rafael',
    lastName: 'Moreira da Silva',
    factor: AuthResult.WaitForJurisdiction,
  },
  // is not remembered: a reload ends the login
  {
    email: 'once@orvexa.test',
    firstName: 'Olivia',
    lastName: 'Hart',
    rememberMe: false,
  },
  // is blocked after too many wrong passwords
  {
    email: 'blocked@orvexa.test',
    firstName: 'Boris',
    lastName: 'Klein',
    failures: ATTEMPTS,
  },
  // client of the personal area
  {
    email: 'member@orvexa.test',
    firstName: 'Mei',
    lastName: 'Tanaka',
    isLk2: true,
  },
  // client of the personal area whose login needs the code of a text message
  {
    email: 'member-sms@orvexa.test',
    firstName: 'Mika',
    lastName: 'Saarinen',
    isLk2: true,
    smsFactor: true,
  },
  // lives in Thailand, and is offered the chat on LINE
  {
    email: 'thailand@orvexa.test',
    firstName: 'Niran',
    lastName: 'Chaiyasit',
    country: 'Thailand',
  },
  // lives in Brazil, and is offered the chat on WhatsApp
  {
    email: 'brazil@orvexa.test',
    firstName: 'Beatriz',
    lastName: 'Carvalho',
    country: 'Brazil',
  },
  // has a real account, and no money on it
  {
    email: 'empty@orvexa.test',
    firstName: 'Emil',
    lastName: 'Varga',
  },
  // is new to copy trading, with an account for everything that can stand in its way
  {
    email: 'investor@orvexa.test',
    firstName: 'Ines',
    lastName: 'Duarte',
  },
  // verified client of the personal area, with deposits and withdrawals in every state
  {
    email: 'funds@orvexa.test',
    firstName: 'Frida',
    lastName: 'Lorenz',
    isLk2: true,
  },
  // has no account yet
  {
    email: 'fresh@orvexa.test',
    firstName: 'Filip',
    lastName: 'Andersen',
  },
];

const FIRST_NUMBER = 10021;

/** The clients of the broker, those who register meanwhile too. */
export class People {
  private readonly people: Person[] = [];

  constructor() {
    for (const introduction of introductions) this.add(introduction, PASSWORD);
  }

  add(introduction: Introduction, password: string): Person {
    const login = `trvx-${FIRST_NUMBER + this.people.length}`;
    const { email, firstName, lastName, isLk2 = false, factor = AuthResult.Authorized } = introduction;
    const person: Person = {
      login,
      email,
      password,
      factor,
      isLk2,
      smsFactor: introduction.smsFactor ?? false,
      failures: introduction.failures ?? 0,
      user: fill(User, {
        id: instanceId('user', login),
        login,
        email,
        firstName,
        lastName,
        phone: PHONE,
        phoneVerified: true,
        addressCountry: introduction.country ?? 'Germany',
        language: 'en',
        tags: ['BZ'],
        copyTradeAgreed: false,
        rememberMe: introduction.rememberMe ?? true,
        ...(isLk2 && { lk2UserId: instanceId('member', login) }),
      }),
    };
    this.people.push(person);
    return person;
  }

  /** By e-mail or login. */
  find(name: string | null | undefined): Person | undefined {
    const wanted = name?.trim().toLowerCase();
    return this.people.find((person) => person.email === wanted || person.login === wanted);
  }

  byToken(kind: TokenKind, token: string | null | undefined): Person | undefined {
    const session = token?.slice(0, -DIGEST);
    return this.people.find((person) => tokenOf(kind, person, session) === token);
  }
}

type TokenKind = 'trading' | 'member';

const DIGEST = 32;

/** Follows from the login alone, so that it still holds after a restart. A session tells a client's logins apart. */
export const tokenOf = (kind: TokenKind, { login }: Pick<Person, 'login'>, session = '') =>
  session + createHash('sha256').update(`${kind} ${login}${session}`).digest('hex').slice(0, DIGEST);
