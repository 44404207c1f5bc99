/*
 * Lets the user set a percentage by pressing a bar, dragging its point or using the arrow keys.
 * These routes and `setValue` all end in `moveTo`, which drops an unchanged position and otherwise
 * moves the point and tells the listener. `getValue` turns the position back into a step from 0 to
 * 99. A drag locks the selection and cursor of the whole page until the pointer is lifted or the
 * scope's signal aborts.
 */
import { element, followPointer, panel, setPixels } from './elements';
import type { Field } from './fields';
import { onEnd, type Scope } from './scope';
import { disableSelection, enableSelection } from './selection-lock';
import { positionOfOffset, positionOfValue, snapPercent, valueAt } from './slider-steps';

const POINT_SIZE = 20;
const POINTER_CURSOR = 'omx-global-cursorPointerOverride';
const KEY_STEPS: Readonly<Record<string, number>> = { ArrowLeft: -5, ArrowRight: 5 };

/** Tells where its point stands, in per cent of the bar. That is not always what `getValue` answers. */
export class Slider implements Field<number> {
  readonly input = element('a', 'omx-widgets-sliderPoint');
  protected readonly bar = panel('omx-widgets-sliderBar', this.input);
  readonly element = panel('omx-widgets-slider omx-horizontal', panel('omx-widgets-sliderBarBack'), this.bar);
  onChange: Field<number>['onChange'] = null;
  private position = 0;
  private endDrag: (() => void) | undefined;

  constructor({ signal }: Scope, thickness = 1) {
    const { input: point, bar } = this;
    point.tabIndex = 0;
    point.setAttribute('role', 'slider');
    // Centres the point across the bar: a thickness of 1 gives a top of -9.5px.
    setPixels(point, { top: (thickness - POINT_SIZE) / 2 });
    this.placePoint();
    bar.addEventListener('click', (event) => this.moveUnder(event));
    point.addEventListener('pointerdown', (press) => this.startDrag(press));
    // a panel around the slider must not scroll along
    point.addEventListener('touchstart', (event) => event.stopPropagation(), { passive: true });
    point.addEventListener('mousedown', (event) => {
      event.preventDefault();
      event.stopPropagation();
    });
    point.addEventListener('keydown', ({ key }) => {
      // The sum is clamped and snapped, so steps are not always 5: from 50, ArrowRight asks for 55
      // and lands on 54, while ArrowLeft lands on 45.
      if (key in KEY_STEPS) this.moveTo(snapPercent(this.position + KEY_STEPS[key]));
    });
    // The drag listens on the document and not under this signal, so a dialog that closes in
    // mid-drag would otherwise leave the page locked.
    onEnd(signal, () => this.endDrag?.());
  }

  getValue(): number {
    return valueAt(this.position);
  }

  setValue(value: number): void {
    // The value is converted twice: 75 becomes step 74 and then position 73, which `onChange`
    // gets, and `getValue` answers 72.
    this.moveTo(positionOfValue(value));
  }

  private startDrag(press: PointerEvent): void {
    // Must precede the new lock, or the release of an earlier drag could later undo it. After a
    // finished drag this does nothing, as an aborted controller does not fire again.
    this.endDrag?.();
    const { classList } = document.documentElement;
    classList.add(POINTER_CURSOR);
    disableSelection();
    const release = () => {
      classList.remove(POINTER_CURSOR);
      enableSelection();
    };
    this.endDrag = followPointer(press, (event) => this.moveUnder(event), release);
  }

  private moveUnder({ clientX }: MouseEvent): void {
    const { left, width } = this.bar.getBoundingClientRect();
    // A pointer dragged past either end gives 0 or 100, and a bar without width gives 0.
    this.moveTo(positionOfOffset(clientX - left, width));
  }

  private moveTo(position: number): void {
    if (position === this.position) return;
    this.position = position;
    this.placePoint();
    // Comes last, so that a listener calling `getValue` already reads the new position.
    this.onChange?.(position);
  }

  private placePoint(): void {
    this.input.style.left = `${this.position}%`;
    this.input.ariaValueNow = String(this.position);
  }
}

export class TransparencySlider extends Slider {
  constructor(scope: Scope) {
    super(scope, 9);
    this.element.classList.add('omx-widgets-transparencySlider');
  }

  /** The colour that fades along the bar. */
  setColor(color: string): void {
    // any other stored text could end the gradient and name a picture to fetch
    const isColor = /^(#?\w+|rgba?\([\d\s.,%]+\))$/.test(color.trim());
    // The full colour stands at the right end, where the position is 100. A form that the pattern
    // does not know, such as `hsl(...)`, clears the background.
    this.bar.style.background = isColor
      ? `linear-gradient(to left, ${color} 0%, rgba(112, 189, 122, 0) 100%)`
      : '';
  }
}
