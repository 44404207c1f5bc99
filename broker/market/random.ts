/** Numbers from 0 up to 1 that are always the same for the same parts. */
export function seeded(...parts: readonly (string | number)[]): () => number {
  let state = hash(parts.join('\u0000'));
  return () => mixed((state = (state + 0x6d2b79f5) | 0)) / 2 ** 32;
}

function mixed(state: number): number {
  let value = Math.imul(state ^ (state >>> 15), 1 | state);
  value = (value + Math.imul(value ^ (value >>> 7), 61 | value)) ^ value;
  return (value ^ (value >>> 14)) >>> 0;
}

export function hash(text: string): number {
  let value = 0x811c9dc5;
  for (let i = 0; i < text.length; i++) value = Math.imul(value ^ text.charCodeAt(i), 0x01000193);
  return value >>> 0;
}

/** Mostly small and as often above zero as below, with a deviation of 1 and never beyond 2.5. */
export const bell = (random: () => number) => (random() + random() - 1) * Math.sqrt(6);

/** The same as `bell`, for one place on a long line. */
export function bellAt(key: number, place: number): number {
  let state = (key + Math.imul(place, 0x9e3779b1)) | 0;
  return bell(() => mixed((state = (state + 0x6d2b79f5) | 0)) / 2 ** 32);
}

export const pickFrom = <T>(random: () => number, choices: readonly T[]): T =>
  choices[Math.floor(random() * choices.length)]!;
