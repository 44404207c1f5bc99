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
  /** What the login is there for. */
  about: string;
}

export const introductions: readonly Introduction[] = [
  {
    email: 'trader@orvexa.test',
    firstName: 'Alexandra',
    lastName: 'Bergström',
    about: 'real, demo, netting, cash and euro accounts with a long history',
  },
  {
    email: 'sms@orvexa.test',
    firstName: 'Samir',
    lastName: 'Okafor',
    factor: AuthResult.WaitForCode,
    about: `asks for the code of a text message: ${SMS_CODE} (${START_OVER_CODE} starts over)`,
  },
  {
    email: 'device@orvexa.test',
    firstName: 'Dana',
    lastName: 'Novak',
    factor: AuthResult.WaitForEquipment,
    about: `asks for the last digits of the phone number and the birthday: ${PHONE.slice(-4)}, ${BIRTHDAY}`,
  },
  {
    email: 'code@orvexa.test',
    firstName: 'Cora',
    lastName: 'Lindqvist',
    factor: AuthResult.WaitForTotpCode,
    about: `asks for the code of an authenticator app: secret ${TOTP_SECRET}`,
  },
  {
    email: 'region@orvexa.test',
    firstName: 'Rafael',
    lastName: 'Moreira da Silva',
    factor: AuthResult.WaitForJurisdiction,
    about: 'asks to choose between two jurisdictions',
  },
  {
    email: 'once@orvexa.test',
    firstName: 'Olivia',
    lastName: 'Hart',
    rememberMe: false,
    about: 'is not remembered: a reload ends the login',
  },
  {
    email: 'blocked@orvexa.test',
    firstName: 'Boris',
    lastName: 'Klein',
    failures: ATTEMPTS,
    about: 'is blocked after too many wrong passwords',
  },
  {
    email: 'member@orvexa.test',
    firstName: 'Mei',
    lastName: 'Tanaka',
    isLk2: true,
    about: 'client of the personal area',
  },
  {
    email: 'member-sms@orvexa.test',
    firstName: 'Mika',
    lastName: 'Saarinen',
    isLk2: true,
    smsFactor: true,
    about: `client of the personal area whose login needs the code of a text message: ${SMS_CODE}`,
  },
  {
    email: 'thailand@orvexa.test',
    firstName: 'Niran',
    lastName: 'Chaiyasit',
    country: 'Thailand',
    about: 'lives in Thailand, and is offered the chat on LINE',
  },
  {
    email: 'brazil@orvexa.test',
    firstName: 'Beatriz',
    lastName: 'Carvalho',
    country: 'Brazil',
    about: 'lives in Brazil, and is offered the chat on WhatsApp',
  },
  {
    email: 'empty@orvexa.test',
    firstName: 'Emil',
    lastName: 'Varga',
    about: 'has a real account, and no money on it',
  },
  {
    email: 'investor@orvexa.test',
    firstName: 'Ines',
    lastName: 'Duarte',
    about: 'is new to copy trading, with an account for everything that can stand in its way',
  },
  {
    email: 'funds@orvexa.test',
    firstName: 'Frida',
    lastName: 'Lorenz',
    isLk2: true,
    about: 'verified client of the personal area, with deposits and withdrawals in every state',
  },
  {
    email: 'fresh@orvexa.test',
    firstName: 'Filip',
    lastName: 'Andersen',
    about: 'has no account yet',
  },
];

const FIRST_NUMBER = 10021;

/** The clients of the broker, those who register meanwhile too. */
export class People {
  private readonly people: Person[] = [];

  constructor() {
    for (const introduction of introductions) this.add(introduction, PASSWORD);
  }

  add(introduction: Omit<Introduction, 'about'>, password: string): Person {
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
