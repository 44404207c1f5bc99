/*
 * Answers the app's requests about users: reading and changing a profile, the link to the member
 * area, the form for registering and the registration itself. A handler gets the client's person
 * with the request; a guest has none. Registration checks the request first, then adds the person
 * to the shared world, opens a demo account and takes the login data from `sessions`, so that a
 * later login finds the new client like the others.
 */
import { fill } from '@core/codec/record';
import { ResultCode } from '@core/errors/result-code';
import { countryCallingCodes } from '@core/locale/countries';
import { AccountType } from '@sdk/accounts/account';
import { AppsflyerBackendService, FirebaseBackendService } from '@sdk/analytics/analytics-services';
import { CoreService } from '@sdk/core/core-service';
import { PushBackendService } from '@sdk/push/push-service';
import { UpdateType } from '@sdk/trading/enums';
import { LkFieldError } from '@sdk/users/login';
import {
  Jurisdiction,
  LkClaim,
  LkRegisterResult,
  LkRegistrationForm,
  LkRichText,
  LkUrl,
  UserLocation,
} from '@sdk/users/registration';
import { User } from '@sdk/users/user';
import { UsersService } from '@sdk/users/users-service';
import { openAccount } from '../accounts/opening';
import { instanceId } from '../ids';
import { Refusal, on, silently, type Answer } from '../server/answers';
import { copy } from '../trading/floor';
import type { World } from '../world';
import { tokenOf } from './people';
import type { Sessions } from './session';

const { commands } = UsersService;
const COUNTRY = 'de';

/** Users, their registration and what the app reports about itself. */
export const userAnswers = (world: World, sessions: Sessions, memberArea: string): readonly Answer[] => [
  on(commands.userGet, ({ login }, { person }) =>
    person ? person.user : fill(User, { id: instanceId('user', login ?? ''), login, tags: [] }),
  ),
  on(commands.userUpdate, (change, { person }) => {
    // A guest has no record to change, so nothing is stored and nobody is told.
    if (!person) return;
    // Fields in the change win over the stored ones, and those it leaves out stay. The record is
    // replaced, not altered, so a `User` taken from `person` earlier keeps the old values.
    person.user = new User({ ...person.user.backingObject, ...change.backingObject });
    const changed = copy(User, person.user, { updateType: UpdateType.UPD_UPDATE });
    // Goes by login, so that the client's other connections learn of the change too.
    world.tell(person.login, commands.onUserChanged, changed);
  }),
  on(commands.userGetLkUrl, (_, { person }) =>
    fill(LkUrl, { lKUrl: `${memberArea}/member?sid=${person ? tokenOf('member', person) : 'guest'}` }),
  ),
  on(commands.userLkGetLocation, () => fill(UserLocation, { country: COUNTRY })),
  on(commands.userLkRegistrationForm, (request) => registrationForm(request.jurisdiction)),
  on(commands.userLkRegister, (request) => {
    const { email, firstName, lastName, language, jurisdiction } = request;
    // Comes before the other checks: a request without a captcha token adds nobody and does not
    // learn whether an address is taken.
    if (sessions.captcha && !request.captchaToken.value) throw new Refusal(ResultCode.ERR_CAPTCHA_NEEDED);
    if (world.people.find(email)) {
      const taken = {
        field: 'email',
        code: 'errors/email_exists',
        message: 'This e-mail address is registered',
      };
      // A wrong field is a regular answer with `fieldErrors`, not a `Refusal`. The first one found
      // ends the request, so a single field is named at a time.
      return fill(LkRegisterResult, { fieldErrors: [fill(LkFieldError, taken)] });
    }
    // Only digits count: "+49 17" has four and is refused, "+49 170" has five and passes. A
    // missing phone counts as empty.
    if ((request.phone ?? '').replace(/\D/g, '').length < 5) {
      const short = { field: 'phone', code: 'errors/wrong_phone', message: 'This phone number is too short' };
      return fill(LkRegisterResult, { fieldErrors: [fill(LkFieldError, short)] });
    }
    const password = tokenOf('member', { login: email! }).slice(0, 10);
    // The address is stored trimmed and in lower case because `People.find` adjusts only the name
    // it looks for, not the stored one. Without it an address typed in capitals could not log in
    // again.
    const person = world.people.add(
      { email: email!.trim().toLowerCase(), firstName: firstName!, lastName: lastName! },
      password,
    );
    person.user.language = language;
    // Replaces the "BZ" that `People.add` sets. Logins report the first tag as the jurisdiction,
    // in capitals: "sc" becomes "SC".
    person.user.tags = [jurisdiction!.toUpperCase()];
    openAccount(world, person, { name: 'Demo', type: AccountType.AT_DEMO_CFD });
    const { token, serverAddress, userId } = sessions.authorized(person);
    return fill(LkRegisterResult, { login: email, password, token, serverAddress, userId });
  }),
  ...silently(
    CoreService.commands.sendAdminFeedback,
    PushBackendService.commands.setLoginAndToken,
    PushBackendService.commands.changePushSettings,
    AppsflyerBackendService.commands.appsflyerSetUser,
    FirebaseBackendService.commands.firebaseSetUser,
  ),
];

const plain = (text: string) => fill(LkRichText, { text });

/**
 * Without a choice Belize is selected; an alias outside the list selects neither. The second claim
 * depends on the jurisdiction: a required one for "sc", an optional one for "bz".
 */
function registrationForm(chosen: string | null): LkRegistrationForm {
  const jurisdictions = [
    { alias: 'bz', name: 'Belize', company: 'Orvexa Belize Ltd' },
    { alias: 'sc', name: 'Seychelles', company: 'Orvexa Seychelles Ltd' },
  ];
  // Both country texts are joined from one object in the same order, so the nth pair of letters
  // belongs to the nth phone code.
  return fill(LkRegistrationForm, {
    country: COUNTRY,
    twoLettersArray: Object.keys(countryCallingCodes).join(';').toLowerCase(),
    phoneCodesArray: Object.values(countryCallingCodes).join(';'),
    showCountrySelection: true,
    agreements: [plain('By opening an account you accept the client agreement.')],
    jurisdictions: jurisdictions.map(({ alias, name, company }) =>
      fill(Jurisdiction, {
        alias,
        name,
        show: true,
        selected: alias === (chosen ?? 'bz'),
        license: [plain(`${company} is licensed by the financial services commission.`)],
        riskWarning: [plain('Trading with leverage can cost you all of your deposit.')],
        claims: [
          fill(LkClaim, {
            alias: 'terms',
            required: true,
            selected: false,
            description: [
              plain('I have read the '),
              fill(LkRichText, { text: 'terms of business', url: 'https://orvexa.example/terms' }),
            ],
          }),
          alias === 'sc'
            ? fill(LkClaim, {
                alias: 'initiative',
                required: true,
                selected: false,
                description: [
                  plain('I register on '),
                  fill(LkRichText, {
                    text: 'my own initiative',
                    tooltip: 'Nobody has asked you to open this account.',
                  }),
                ],
              })
            : fill(LkClaim, {
                alias: 'news',
                required: false,
                selected: false,
                description: [plain('I would like to receive news by e-mail')],
              }),
        ],
      }),
    ),
  });
}
