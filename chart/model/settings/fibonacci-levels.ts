/** The keys of each level of a Fibonacci drawing: whether it shows, its value and its colour, with the colour's default. */
export const FIBONACCI_LEVELS = [
  { shown: 'r2', value: 't7', color: 'g4', shade: '#7e7e7e' },
  { shown: 's2', value: 'u7', color: 'h4', shade: '#d13f20' },
  { shown: 't2', value: 'v7', color: 'i4', shade: '#e1930c' },
  { shown: 'u2', value: 'w7', color: 'j4', shade: '#63a822' },
  { shown: 'v2', value: 'x7', color: 'k4', shade: '#27997e' },
  { shown: 'w2', value: 'y7', color: 'l4', shade: '#2974cc' },
  { shown: 'w4', value: 'z7', color: 'b5', shade: '#555555' },
  { shown: 'x4', value: 'a8', color: 'c5', shade: '#6c5e6d' },
  { shown: 'y4', value: 'b8', color: 'd5', shade: '#8f0ce1' },
  { shown: 'z4', value: 'c8', color: 'e5', shade: '#c14747' },
  { shown: 'a5', value: 'd8', color: 'f5', shade: '#0f86c4' },
] as const;
