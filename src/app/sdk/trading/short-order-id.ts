/** Order and deal ids have up to 19 digits; clients read and quote this short form. */
export function shortOrderId(id: string, tailLength = 16): string {
  const head = id.slice(0, -tailLength);
  const tail = id.slice(-tailLength).replace(/^[^1-9]*/, '');
  return (head ? head.padStart(3, '0').slice(-3) : '0') + (tail || '0');
}
