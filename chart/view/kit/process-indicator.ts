/*
 * Counts the running processes of a dialog and shows a container under an anchor while any is
 * left, with a glass over the dialog once a blocking one has started. Starting places the
 * container at once and again by timer, and scrolling places it anew. One `stopProcess` answers
 * each start of either kind.
 */
import { panel, setPixels, setVisible } from './elements';
import { Timer } from './scope';

const POSITIONS = ['static', 'relative', 'absolute', 'fixed'];

/** Shows that a dialog is busy, until each process that was started has been stopped. The chart's own never are. */
export class ProcessIndicator {
  private readonly glass = panel('omx-loadingProcessGlass');
  readonly element = panel('omx-loadingProcessContainer', panel('omx-loadingProcess'), this.glass);
  private running = 0;
  private blocking = false;
  /** The indicator stands under it. */
  private anchor: HTMLElement | null = null;
  private readonly positioning: Timer;
  private readonly sizing: Timer;

  constructor(
    signal: AbortSignal,
    private readonly dialog: HTMLElement,
  ) {
    setVisible(this.element, false);
    this.positioning = new Timer(signal, () => this.position());
    this.sizing = new Timer(signal, () => this.sizeGlass());
    for (const type of ['scroll', 'wheel']) {
      // Scroll events of inner elements do not bubble, so only the capture phase brings them to
      // the document.
      document.addEventListener(type, () => this.position(), { signal, capture: true, passive: true });
    }
  }

  startProcess(anchor = this.anchor): void {
    this.anchor = anchor;
    this.running++;
    this.position();
    this.positioning.schedule();
    setVisible(this.element, true);
  }

  /** Also covers the dialog. */
  startBlockingProcess(anchor = this.anchor): void {
    this.startProcess(anchor);
    if (this.blocking) return;
    this.blocking = true;
    setVisible(this.glass, true);
    this.sizeGlass();
  }

  stopProcess(): void {
    // Held at 0, since a surplus stop would leave -1: the next start and stop would end at -1
    // again, which counts as running, and the indicator would stay.
    this.running = Math.max(this.running - 1, 0);
    if (this.running) return;
    setVisible(this.element, false);
    if (this.blocking) setVisible(this.glass, false);
    // The count does not tell the kinds apart: with one plain and one blocking process, the glass
    // stays until both have stopped.
    this.blocking = false;
  }

  private position(): void {
    if (!this.anchor) return;
    const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = this.anchor;
    setPixels(this.element, { left: offsetLeft, top: offsetTop + offsetHeight, width: offsetWidth });
    const { position } = getComputedStyle(this.anchor);
    // Any other computed position, such as `sticky`, leaves the former one in force.
    if (POSITIONS.includes(position)) this.element.style.position = position;
  }

  private sizeGlass(): void {
    const { isConnected, offsetWidth, offsetHeight } = this.dialog;
    // Outside the document the dialog has no layout to measure, so the timer tries again until it
    // is attached or the signal aborts.
    if (isConnected) setPixels(this.glass, { width: offsetWidth, height: offsetHeight });
    else this.sizing.schedule();
  }
}
