export interface BenchOptions {
  /** Only shows that the bench still runs: few rounds, and no figure is judged. */
  smoke: boolean;
}

/** How long one call takes, in milliseconds: the median of many short rounds. */
export const timeOf = (call: () => unknown, options: BenchOptions) => timesOf({ call }, options).call;

/** The same for several calls that take turns, so that a busy moment of the machine slows all of them alike. */
export function timesOf<Name extends string>(
  calls: Readonly<Record<Name, () => unknown>>,
  { smoke }: BenchOptions,
): Record<Name, number> {
  const runners = Object.entries<() => unknown>(calls).map(([name, call]) => {
    const round = (count: number) => {
      const start = performance.now();
      for (let i = 0; i < count; i++) call();
      return (performance.now() - start) / count;
    };
    // long enough for the compiler to settle
    const warm = performance.now() + (smoke ? 0 : 300);
    let once = round(1);
    while (performance.now() < warm) once = round(10);
    const count = smoke ? 1 : Math.max(1, Math.round(2 / once));
    return { name, times: [] as number[], measure: () => round(count) };
  });
  for (let i = 0; i < (smoke ? 1 : 101); i++) {
    for (const { times, measure } of runners) times.push(measure());
  }
  const medians = runners.map(({ name, times }) => [name, times.sort((a, b) => a - b)[times.length >> 1]]);
  return Object.fromEntries(medians) as Record<Name, number>;
}
