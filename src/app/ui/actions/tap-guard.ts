import { stopEvent } from '@core/stop-event';

/** Milliseconds that something has to have stood at the place of a tap before it takes one itself. */
const SETTLED = 500;
/** Pixels within which two taps have the same place. */
const REACH = 30;
/** Milliseconds for which the place of a tap is watched, and between two looks at it. */
const WATCHED = 5000;
const LOOK_EVERY = 50;

const CONTROLS =
  'a, button, input, label, textarea, ion-button, ion-checkbox, ion-radio, ion-segment-button, ion-toggle, ' +
  '[role=button], [role=option], [role=tab]';

/** What a tap or a key would meet: a control and its words, or anything else. */
interface Thing {
  readonly element: Element | null;
  /** Without figures: those change by themselves. */
  readonly words: string;
}

interface Place {
  readonly x: number;
  readonly y: number;
  /** What lay there when the finger came down. */
  readonly touched: Thing;
  /** What lies there now, and since when. */
  found: Thing;
  since: number;
  /** The finger was here a moment ago. */
  isAgain: boolean;
  isRefused: boolean;
}

/**
 * A tap belongs to what was there: whatever comes into its place, be it a screen, a dialog or the next row, takes none
 * until it has stood there for a moment. The same goes for Enter, where the focus moved by itself.
 */
export function guardTaps(page: Document): void {
  let place: Place | undefined;
  let watch: ReturnType<typeof setInterval> | undefined;
  let entered: { thing: Thing; at: number } | undefined;

  const thingAt = ({ x, y }: Pick<Place, 'x' | 'y'>) => thingOf(page.elementFromPoint(x, y));
  const isNear = ({ x, y }: MouseEvent) => !!place && Math.hypot(x - place.x, y - place.y) < REACH;

  function release(): void {
    clearInterval(watch);
    place = undefined;
  }

  function look(): void {
    if (!place) return;
    const found = thingAt(place);
    if (!isSame(place.found, found)) place.since = performance.now();
    place.found = found;
  }

  function press(event: PointerEvent): void {
    if (!event.isPrimary) return;
    look();
    const touched = thingAt(event);
    const isAgain = isNear(event);
    const hasJustCome = !!place && event.timeStamp < place.since + SETTLED && !isSame(place.touched, touched);
    if (place && isAgain && hasJustCome) place.isRefused = true;
    else
      place = {
        x: event.x,
        y: event.y,
        touched,
        found: touched,
        since: -Infinity,
        isAgain,
        isRefused: false,
      };

    clearInterval(watch);
    const end = performance.now() + WATCHED;
    watch = setInterval(() => (performance.now() < end ? look() : release()), LOOK_EVERY);
  }

  function click(event: MouseEvent): void {
    // scripts, keys and screen readers press without a place
    if (!place || !event.detail) return;
    look();
    const { touched, found, isAgain, isRefused } = place;
    // a finger beside a button counts for it, so what is clicked may differ from what was touched
    const isThere = [found, thingOf(event.target)].some(
      (thing) => isSame(touched, thing) || (!isAgain && isDrawnAnew(touched, thing)),
    );
    if (isRefused || !isThere) stopEvent(event);
  }

  function type(event: KeyboardEvent): void {
    release();
    if (event.key !== 'Enter') return void (entered = undefined);
    const thing = thingOf(page.activeElement);
    const isSoon = !!entered && (event.repeat || event.timeStamp < entered.at + SETTLED);
    if (entered && isSoon && !isSame(entered.thing, thing)) stopEvent(event);
    else entered = { thing, at: 0 };
    entered.at = event.timeStamp;
  }

  const first = { capture: true, passive: true };
  const view = page.defaultView!;
  view.addEventListener('pointerdown', press, first);
  view.addEventListener('click', click, { capture: true });
  view.addEventListener('keydown', type, { capture: true });
  // whoever scrolls looks at what comes
  view.addEventListener('pointercancel', release, first);
  view.addEventListener('wheel', release, first);
  view.addEventListener('pointerup', (event) => isNear(event) || release(), first);
}

function thingOf(target: EventTarget | null): Thing {
  const element = target instanceof Element ? target : null;
  const control = element?.closest(CONTROLS);
  if (!control) return { element, words: '' };
  const text = `${control.localName} ${control.getAttribute('aria-label')} ${control.textContent}`;
  return { element: control, words: text.replace(/\P{L}+/gu, '') };
}

const isSame = (before: Thing, now: Thing) => before.element === now.element && before.words === now.words;

/** Not so the next step's button of the same name: that one comes only after a first tap. */
const isDrawnAnew = (before: Thing, now: Thing) => before.words === now.words && !before.element?.isConnected;
