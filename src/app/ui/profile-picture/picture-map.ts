/** Data addresses, by the id of a user and by the key of a session. */
export type PictureMap = Readonly<Record<string, string>>;

/** The keys of a session's entry. It is written under the digest of the token; earlier versions took the token. */
export type SessionKeys = readonly [digest: string, token: string] | readonly [];

export async function sessionKeysOf(token: string | null): Promise<SessionKeys> {
  // a page without TLS has no digests
  if (!token || !crypto.subtle) return [];
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(token));
  return [Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join(''), token];
}

export const pictureMapOf = (stored: unknown): PictureMap =>
  Object.fromEntries(
    Object.entries(stored ?? {}).filter(
      ([, value]) => typeof value === 'string' && value.startsWith('data:'),
    ),
  );

export const pictureIn = (map: PictureMap, userId: string, session: SessionKeys): string | undefined =>
  [userId, ...session].map((key) => map[key]).find(Boolean);

export const withoutSession = (map: PictureMap, session: readonly string[]): PictureMap =>
  Object.fromEntries(Object.entries(map).filter(([key]) => !session.includes(key)));

export const withPicture = (
  map: PictureMap,
  userId: string,
  session: SessionKeys,
  picture: string,
): PictureMap => ({
  ...withoutSession(map, session),
  [userId]: picture,
  ...(session[0] && { [session[0]]: picture }),
});
