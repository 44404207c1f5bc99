import type { Accounts } from './accounts/accounts';
import type { Records } from './accounts/past';
import type { Desk } from './trading/desk';
import type { People } from './users/people';

/** As much of the world as those need who fill it: who is there, what they own and where they trade. */
export interface Exchange extends Records {
  readonly seed: string;
  readonly people: People;
  readonly accounts: Accounts;
  readonly desk: Desk;
}
