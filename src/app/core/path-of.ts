/** An address without its query and fragment. */
export const pathOf = (address: string): string => address.replace(/[?#].*/, '');
