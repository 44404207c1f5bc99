/**
 * Accepts absolute http and https addresses; a relative path makes URL throw.
 */
export function isWebAddress(text: string): boolean {
  try {
    return ['http:', 'https:'].includes(new URL(text).protocol);
  } catch {
    return false;
  }
}
