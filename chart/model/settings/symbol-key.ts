// A symbol also serves as a key of the settings, whose paths are cut at every dot.

export const symbolKey = (symbol: string) => symbol.replaceAll('.', '=');
export const symbolOfKey = (key: string) => key.replaceAll('=', '.');
