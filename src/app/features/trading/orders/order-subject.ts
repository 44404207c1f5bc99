/** Under which an order is known while it waits for its answer: two in one instrument are rarely meant. */
export const orderSubject = (symbol: string | null | undefined) => `order ${symbol}`;
