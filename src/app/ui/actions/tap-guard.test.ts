/*
 * Checks which taps and Enter presses get past `guardTaps` while the screen changes between them.
 * The guard is installed once for the whole file and keeps its state from test to test, so each
 * test begins with a key that resets it. A case is a list of steps run in order: they send events,
 * replace the buttons or move the fake clock, and `there` always names the element that the next
 * event meets. Whatever the guard lets through leaves its words in `taken`, which is compared at
 * the end.
 */
import { guardTaps } from './tap-guard';

/** What lies under the finger, wherever that is. */
let there: HTMLElement;
/** The words of whatever took a tap, or an Enter. */
let taken: string[];

function show(html: string): void {
  document.body.innerHTML = html;
  there = document.querySelector<HTMLElement>('.there') ?? (document.body.firstElementChild as HTMLElement);
}

/** A moment is shorter than the guard's patience, a while is longer. */
const aMoment = () => vi.advanceTimersByTime(200);
const aWhile = () => vi.advanceTimersByTime(700);

function send(event: Event, target = there): void {
  // The guard compares `timeStamp` with moments that it took from `performance.now()`. The stamp
  // is therefore read from that same clock, or `aMoment` and `aWhile` would not count between two
  // events.
  Object.defineProperty(event, 'timeStamp', { value: performance.now() });
  target.dispatchEvent(event);
}

/**
 * `detail` has to be above 0: the guard lets a click with 0 through unchecked, as the case of a
 * script shows with `there.click()`.
 */
const usual = { bubbles: true, cancelable: true, clientX: 100, clientY: 100, detail: 1 };
const press = (place = {}) =>
  send(Object.assign(new MouseEvent('pointerdown', { ...usual, ...place }), { isPrimary: true }));
const lift = () => send(new MouseEvent('click', usual));
const tap = (place = {}) => {
  press(place);
  lift();
};
function type(key: string, repeat = false): void {
  // For Enter the guard looks at the page's active element and not at the event's target, so the
  // focus has to move first.
  there.focus();
  send(new KeyboardEvent('keydown', { key, repeat, bubbles: true, cancelable: true }));
}

const step = (name: string) => show(`<button>${name}</button>`);
const list = (...rows: string[]) =>
  show(rows.map((row, at) => `<button class="${at ? '' : 'there'}">${row}</button>`).join(''));

beforeAll(() => {
  guardTaps(document);
  // Every point gives the same element, so coordinates matter only for the distance between two
  // taps: `clientY: 200` is 100 pixels away, beyond the guard's 30.
  document.elementFromPoint = () => there;
  const take = ({ target }: Event) => taken.push((target as HTMLElement).textContent);
  // These listeners bubble up to the document, after the guard's own, which capture on the window.
  document.addEventListener('click', take);
  document.addEventListener('keydown', (event) => event.key === 'Enter' && take(event));
});
beforeEach(() => {
  vi.useFakeTimers();
  step('Next');
  // Any key makes the guard forget the last tap, and any but Enter the last Enter too. It needs
  // the button from `step` to focus.
  type('Escape');
  taken = [];
});
afterEach(() => void vi.useRealTimers());

// In the second case Confirm is noticed at 50 ms and would be free at 550, so the taps at 200 and
// 400 are both refused. In the third it comes at 1400 and is noticed by 1450, so the tap at 1600
// is still too early.
it.each<[string, (() => void)[], string[]]>([
  ['the same button', [tap, aMoment, tap, aMoment, tap], ['Next', 'Next', 'Next']],
  ['what has just come', [tap, () => step('Confirm'), aMoment, tap, aMoment, tap], ['Next']],
  ['what came late', [tap, aWhile, aWhile, () => step('Confirm'), aMoment, tap], ['Next']],
  ['what has stood there', [tap, () => step('Confirm'), aWhile, tap], ['Next', 'Confirm']],
  ["the next step's button of the same name", [tap, () => step('Next'), aMoment, tap], ['Next']],
  ['new words', [tap, () => (there.textContent = 'Confirm'), aMoment, tap], ['Next']],
  ['new figures', [tap, () => (there.textContent = 'Next 2'), aMoment, tap], ['Next', 'Next 2']],
  ['another place', [tap, () => step('Confirm'), aMoment, () => tap({ clientY: 200 })], ['Next', 'Confirm']],
  [
    'what a scroll has brought',
    [tap, () => step('Confirm'), () => send(new Event('pointercancel')), tap],
    ['Next', 'Confirm'],
  ],
  ['a script', [tap, () => step('Confirm'), () => there.click()], ['Next', 'Confirm']],
  ['what slid under the finger', [press, () => list('TSLA', 'Next'), aMoment, lift], []],
  ['what was drawn anew under the finger', [press, () => step('Next'), aMoment, lift], ['Next']],
  [
    'the same of two rows',
    [
      () => list('EURUSD 1', 'EURUSD 2'),
      press,
      () => (there = there.nextElementSibling as HTMLElement),
      lift,
    ],
    [],
  ],
])('a tap and %s', (_, steps, expected) => {
  for (const step of steps) step();
  expect(taken).toEqual(expected);
});

const enter = () => type('Enter');
// A refused Enter starts the wait again: in the second case the one at 200 ms is stopped, and the
// one at 900 passes because 700 is over. A held key is refused however late it comes.
it.each<[string, (() => void)[], string[]]>([
  ['the same button', [enter, aMoment, enter], ['Next', 'Next']],
  [
    'what has taken the focus',
    [enter, () => step('Confirm'), aMoment, enter, aWhile, enter],
    ['Next', 'Confirm'],
  ],
  ['a key that is held', [enter, () => step('Confirm'), aWhile, () => type('Enter', true)], ['Next']],
  ['what Tab has led to', [enter, () => step('Confirm'), () => type('Tab'), enter], ['Next', 'Confirm']],
])('Enter and %s', (_, steps, expected) => {
  for (const step of steps) step();
  expect(taken).toEqual(expected);
});
