/** An error that a screen shows as it is. The texts are translation keys. */
export class UserFacingError extends Error {
  constructor(
    readonly MainText: string,
    readonly SecondaryText: string,
    /** What the retry button does; without it there is none. */
    readonly RetryAction?: () => void,
  ) {
    super(`${MainText} ${SecondaryText}`);
  }
}

/** The registration form could not be prepared. */
export class UnexpectedError extends UserFacingError {}

/** The registration form offers no jurisdiction for the country. */
export class UnsupportedCountryError extends UserFacingError {}

/** The registration form offers a jurisdiction that the app does not serve. */
export class JurisdictionUnavailableError extends UserFacingError {}
