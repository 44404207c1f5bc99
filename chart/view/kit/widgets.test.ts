// @vitest-environment jsdom
import { localization } from '../../ground/handlers/localization';
import { BrowserDebugger, Logger } from '../../ground/log/logger';
import { ColorPicker } from './color-picker';
import { DialogPanel } from './dialog-panel';
import { LineDashDropDown } from './drop-down';
import { Anchor } from './labels';
import { CompositeHandlerRegistration } from './scope';
import { DecimalSpinner, IntegerSpinner, type SpinnerBase } from './spinners';
import { type } from './test-input';
import { TouchScrollPanel } from './touch-scroll-panel';

let dialog: DialogPanel;
const logger = new BrowserDebugger();

beforeEach(() => {
  vi.useFakeTimers();
  Logger.setLogger(logger);
  // Texts come back as their key in braces, so an expected '{anchors}' proves a lookup by key.
  dialog = new DialogPanel({ getText: (key) => `{${key}}` });
  dialog.center();
});

afterEach(() => {
  dialog.hide();
  vi.useRealTimers();
});

describe('a spinner', () => {
  function from5(decimals: number | null) {
    const spinner: SpinnerBase = decimals === null ? new IntegerSpinner(dialog) : new DecimalSpinner(dialog);
    if (spinner instanceof DecimalSpinner) spinner.setDecimals(decimals ?? 0);
    spinner.setMinimum(1);
    spinner.setMaximum(100);
    spinner.setValue(5);
    const told: number[] = [];
    // Hooked up after setValue(5), so told holds just what the test itself brings about.
    spinner.onChange = (value) => told.push(value);
    dialog.setWidget(spinner.element);
    return { spinner, input: spinner.input, told };
  }

  // The columns are the decimals (null for the integer spinner), the typed text, the text shown
  // afterwards and the values told. A refused text, such as 1.2.3, puts 5 back and tells nothing,
  // while 4000 is clamped to 100. 1.005 ends as 1.00 because its nearest binary number lies just
  // below it.
  it.each([
    [null, '007', '7', [7]],
    [null, '12a', '5', []],
    [null, '', '1', [1]],
    [null, '4000', '100', [100]],
    [null, '99999999999', '5', []],
    [2, '1', '1.00', [1]],
    [2, '1.005', '1.00', [1]],
    [2, '1,5.2', '15.20', [15.2]],
    [2, '250%', '2.50', [2.5]],
    [2, '2E1', '20.00', [20]],
    [2, '∞', '100.00', [100]],
    [2, 'NaN', '5.00', []],
    [2, '1.2.3', '5.00', []],
  ])('with %s decimals takes "%s" for %s', (decimals, typed, shown, values) => {
    const { input, told } = from5(decimals);
    type(input, typed);
    expect([input.value, told]).toEqual([shown, values]);
  });

  it('steps exactly, and not beyond its bounds', () => {
    const { spinner, input, told } = from5(1);
    spinner.setStep(0.1);
    spinner.setValue(1.1);
    // In plain arithmetic 1.1 + 0.1 is 1.2000000000000002, which the exact comparison would catch.
    // The third Down already stands at the minimum of 1 and tells nothing.
    for (const key of ['Up', 'Down', 'Down', 'Down']) type(input, input.value, `Arrow${key}`);
    expect(told).toEqual([1.2, 1.1, 1]);
  });

  it('is stepped by the wheel only while it has the focus, and then nothing scrolls', () => {
    const { spinner, input } = from5(0);
    const scrolls = vi.fn();
    document.body.addEventListener('wheel', scrolls, { once: true });
    const turn = () => input.dispatchEvent(new WheelEvent('wheel', { deltaY: 120, bubbles: true }));
    turn();
    expect([spinner.getValue(), scrolls.mock.calls.length]).toEqual([5, 1]);
    // The first listener went with its one event. This one stays uncalled, so the count remains 1
    // and shows that the focused spinner kept the event from the body.
    document.body.addEventListener('wheel', scrolls, { once: true });
    input.focus();
    turn();
    expect([spinner.getValue(), scrolls.mock.calls.length]).toEqual([4, 1]);
  });

  it('keeps a value that is finer than its text when the Tab key passes by', () => {
    const { spinner, input, told } = from5(1);
    spinner.setValue(2.345);
    // With one decimal the text is shorter than 2.345, so reading it back here would lose digits
    // and report a change.
    type(input, input.value, 'Tab');
    expect([spinner.getValue(), told]).toEqual([2.345, []]);
  });

  it('reads a pasted text after a while, or when its dialog closes', () => {
    const { input, told } = from5(1);
    const debug = vi.spyOn(logger, 'debug');
    for (const text of ['1.2.3', '7', '8']) {
      input.value = text;
      input.dispatchEvent(new Event('change'));
      // A changed text is read after 600 ms. The last wait stops 1 ms short, so 8 is still pending
      // when the dialog hides, and hiding has to read it.
      vi.advanceTimersByTime(text === '8' ? 599 : 600);
    }
    expect(debug).toHaveBeenCalledWith('changeTimer erorr');
    expect(told).toEqual([7]);
    dialog.hide();
    expect(told).toEqual([7, 8]);
  });
});

it('a colour keeps its opacity through every pick, until the slider is moved', () => {
  const picker = new ColorPicker(dialog);
  picker.setColor('rgba(1,2,3,0.99)');
  dialog.setWidget(picker.element);
  picker.input.click();
  // The class carries the colour as a decimal number, 10966555, whose three bytes are 167, 86 and
  // 27. Two cells have it, and the second is the one marked after the pick.
  const cells = document.querySelectorAll<HTMLElement>(`.color_${0xa7561b}`);
  cells[0].click();
  expect(picker.getDisplayColor()).toBe('rgba(167,86,27,0.99)');
  expect([...cells].map((cell) => cell.matches('.omx-selected'))).toEqual([false, true]);
  document.querySelector('[role=slider]')!.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight' }));
  expect(picker.getDisplayColor()).toBe('rgba(167,86,27,1)');
});

it("a drop-down wears its item's picture, and shows a key that no item has as it is", () => {
  const list = new LineDashDropDown();
  const box = list.element.firstElementChild!;
  expect(box.matches('.omx-widgets-dashDropDownItemNone')).toBe(true);
  list.select('<b>', false);
  // Had the key been parsed as markup, textContent would be empty.
  expect([list.getValue(), box.textContent, box.classList.length]).toEqual(['<b>', '<b>', 1]);
});

it('a scroll panel follows a child that shrinks, and leaves the wheel alone when all is in view', () => {
  const child = document.createElement('div');
  const { element } = new TouchScrollPanel(child, dialog.signal);
  vi.spyOn(element, 'offsetHeight', 'get').mockReturnValue(100);
  const height = vi.spyOn(child, 'offsetHeight', 'get').mockReturnValue(300);
  const turn = () => element.dispatchEvent(new WheelEvent('wheel', { deltaY: 120, cancelable: true }));
  // deltaY 120 is one unit in wheelStep, and half a unit times 120 gives 60 pixels. dispatchEvent
  // returns false because the panel prevented the default.
  expect([turn(), child.style.top]).toEqual([false, '-60px']);
  height.mockReturnValue(101);
  // At 101 the content can move by 1 pixel, and the timed refresh pulls it back there without any
  // event.
  vi.advanceTimersByTime(200);
  expect([child.style.top, element.children.length]).toEqual(['-1px', 2]);
  height.mockReturnValue(100);
  // The wheel handler measures first, finds no active axis at 100 and lets the event through.
  expect([turn(), child.style.top, element.children.length]).toEqual([true, '0px', 1]);
});

it('a thrown content glides on to its end, and a tap where the throw ended picks nothing', () => {
  const child = document.createElement('div');
  const { element } = new TouchScrollPanel(child, dialog.signal);
  dialog.setWidget(element);
  vi.spyOn(element, 'offsetHeight', 'get').mockReturnValue(100);
  vi.spyOn(child, 'offsetHeight', 'get').mockReturnValue(400);
  const send = (event: Event) => {
    vi.advanceTimersByTime(20);
    // Touch samples take their time from timeStamp while the glide reads performance.now(), so
    // both must follow one clock.
    return child.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: performance.now() }));
  };
  const init = { bubbles: true, cancelable: true };
  const touch = (type: string, clientY: number) =>
    send(Object.assign(new Event(type, init), { changedTouches: [{ clientX: 0, clientY }] }));
  touch('touchstart', 90);
  // Moving down by 9 passes the slop of 5, but content at its top can't follow, so the touch is
  // dropped.
  expect(touch('touchmove', 99), 'beyond the edge the page may scroll').toBe(true);
  touch('touchstart', 90);
  expect([touch('touchmove', 10), child.style.top]).toEqual([false, '-80px']);
  // The release comes 40 ms after the start and 80 pixels away, a speed of 2 pixels a millisecond,
  // which carries the content to its limit of 400 - 100 = 300.
  touch('touchend', 10);
  vi.advanceTimersByTime(1000);
  expect(child.style.top).toBe('-300px');
  const tap = () => send(new MouseEvent('click', { ...init, clientY: 20 }));
  // The tap at 20 is 10 pixels from the release and about a second later, within the limits of
  // ECHO. Asking empties the echoes, so the second tap goes through.
  expect([tap(), tap()]).toEqual([false, true]);
});

it.each([
  ['textarea', true],
  ['button', false],
])('a resize while a %s has the focus leaves a dialog open: %s', (tag, stays) => {
  const field = document.createElement(tag);
  dialog.setWidget(field);
  field.focus();
  // The second resize comes after the field has lost the focus, and the textarea's dialog must
  // outlast that one too.
  for (let i = 0; i < 2; i++) {
    dispatchEvent(new Event('resize'));
    vi.advanceTimersByTime(0);
    field.blur();
  }
  expect(dialog.isShowing).toBe(stays);
});

it('the busy indicator shows until each process has stopped', () => {
  const { processIndicator: busy } = dialog;
  // The first stop has nothing to end and must not count below zero, or the start after it would
  // leave the indicator hidden. Blocking and plain processes count together, so two starts need
  // two stops.
  const shown = [
    busy.stopProcess,
    busy.startBlockingProcess,
    busy.startProcess,
    busy.stopProcess,
    busy.stopProcess,
  ].map((call) => {
    call.call(busy);
    return busy.element.style.display !== 'none';
  });
  expect(shown).toEqual([false, true, true, true, false]);
});

it("a given text stands before the key's, and no label listens after its dialog", () => {
  const removeHandler = vi.fn();
  // The dialog was built before this spy, so the count covers the handlers added from here on.
  const added = vi.spyOn(localization, 'addLocaleChangeHandler').mockReturnValue({ removeHandler });
  const anchor = new Anchor(dialog);
  anchor.setText('<i>');
  anchor.setKey('anchors');
  expect(anchor.element.innerHTML).toBe('&lt;i&gt;');
  anchor.setText(null);
  expect(anchor.element.textContent).toBe('{anchors}');
  dialog.hide();
  expect(removeHandler).toHaveBeenCalledTimes(added.mock.calls.length);
  added.mockRestore();
});

it('registrations go once each, also after one that fails, and a late one goes by itself', () => {
  const error = vi.spyOn(logger, 'error');
  const [next, late] = [vi.fn(), vi.fn()];
  const registrations = new CompositeHandlerRegistration();
  registrations.add(() => expect.unreachable());
  registrations.add({ removeHandler: next });
  registrations.removeHandler();
  registrations.removeHandler();
  registrations.add(late);
  vi.advanceTimersByTime(0);
  // The first registration throws, which is logged once and doesn't hold up next. The second
  // removeHandler finds nothing left, and late, added afterwards, runs without another call.
  expect([error, next, late].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 1]);
});
