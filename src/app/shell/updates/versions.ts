/** What a version counts as that could not be read. */
export const UNKNOWN_VERSION = '0.0.0';

export interface StoreVersions {
  currentVersion: string;
  availableVersion: string;
  /** Android's store names no version; it only says that it has a newer one. */
  isNewerAvailable?: boolean;
}

/** By their first three numbers. */
export function isOlder(version: string, other: string): boolean {
  const [own, others] = [version, other].map((text) => text.split('.').map(Number));
  const place = [0, 1, 2].find((index) => own![index] !== others![index]);
  return place !== undefined && own![place]! < others![place]!;
}
