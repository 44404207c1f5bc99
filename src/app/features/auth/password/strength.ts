/*
 * Grades a password by the shared rules, first for acceptance and then for strength.
 */
import { passwordRuleList, scorePassword } from '@core/forms/password-rules';

export type Strength = 'poor' | 'medium' | 'strong';

/**
 * The number of rules marked as counted is the lowest overall score that is accepted.
 */
const COUNTED = passwordRuleList.filter(({ counted }) => counted).length;

export const isAcceptable = (password: string): boolean => scorePassword(password).overall >= COUNTED;

/** An empty field has none. */
export function getStrengthStatus(password: string): Strength | undefined {
  if (!password) return undefined;
  if (!isAcceptable(password)) return 'poor';
  // One failed score, counted or not, is enough for medium.
  return scorePassword(password).scores.every(Boolean) ? 'strong' : 'medium';
}
