/** What a `kx-detail` shows: a translation key, and a text that is ready. */
export interface DetailRow {
  readonly label: string;
  readonly value: string;
}

/** Texts by their labels. In the place of a text, a condition that fails leaves its row out. */
export const rowsWithValue = (
  values: Record<string, string | number | boolean | null | undefined>,
): DetailRow[] =>
  Object.entries(values).flatMap(([label, value]) =>
    value && typeof value === 'string' ? { label, value } : [],
  );
