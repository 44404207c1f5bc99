import type { UserProfile } from '@store/user/selectors';

export interface UserProfileCardData {
  /** 24 hexadecimal characters. */
  id: string;
  initials: string;
  primaryInfo: string;
  secondaryInfo: string;
}

export const profileCardOf = (
  { userId, firstName, lastName }: UserProfile,
  secondaryInfo: string,
): UserProfileCardData => ({
  id: userId ?? '',
  initials: initialsOf(firstName, lastName),
  primaryInfo: `${firstName ?? ''} ${lastName ?? ''}`,
  secondaryInfo,
});

type Name = string | null | undefined;

/** The first letter of each name; two of the first name where there is no other. */
export function initialsOf(firstName: Name, lastName: Name): string {
  const [first = '', second = ''] = firstName ?? '';
  const [last = second] = lastName ?? '';
  return first + last;
}
