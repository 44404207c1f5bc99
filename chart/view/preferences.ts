import type { IPopupExtension } from './kit/popup';
import type { LateScripts } from './late-scripts';
import type { PreferencesChart, PreferenceSubject } from './settings/subjects';

/** A dialog outlasts the full rebuild that it has caused, and any other one within so many milliseconds. */
const READY_TIME = 500;

interface DialogChart extends PreferencesChart {
  readonly scripts: Pick<LateScripts, 'dialogs'>;
}

/** The chart's one dialog of settings: on its way, open, or none. */
export class Preferences {
  private current: { readonly subject: PreferenceSubject; dialog?: IPopupExtension } | null = null;
  private isReady = true;
  private gettingReady: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly chart: DialogChart) {}

  /** Also of a dialog whose script is still on its way. */
  get subject(): PreferenceSubject | null {
    return this.current?.subject ?? null;
  }

  get isOpen(): boolean {
    return this.current?.dialog !== undefined;
  }

  async show(subject: PreferenceSubject): Promise<void> {
    this.close();
    const { chart } = this;
    const wanted: typeof this.current = { subject };
    this.current = wanted;
    const script = await chart.scripts.dialogs.load();
    if (this.current !== wanted) return;
    try {
      if (script) wanted.dialog = script.openDialog(chart, subject, () => (this.current = null));
    } catch (failure) {
      chart.environment.getLogger().error("Can't build the dialog of settings", failure);
    }
    if (!wanted.dialog) this.current = null;
  }

  close(): void {
    this.current?.dialog?.hide();
    this.current = null;
  }

  /** The dialog has asked the environment for a change: the full rebuild that answers it leaves the dialog open. */
  clearReady(): void {
    this.isReady = false;
  }

  beforeRebuild(isFull: boolean): void {
    // a drawing goes with the old panes
    if (!this.isOpen || this.subject?.kind === 'drawing' || (isFull && this.isReady)) this.close();
    if (!isFull || this.isReady) return;
    this.gettingReady ??= setTimeout(() => {
      this.isReady = true;
      this.gettingReady = undefined;
    }, READY_TIME);
  }

  destroy(): void {
    this.close();
    clearTimeout(this.gettingReady);
  }
}
