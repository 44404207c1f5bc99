import { TabbedDialog } from '../kit/dialog-panel';
import { element, setPixels } from '../kit/elements';
import kitStyles from '../kit/kit.css';
import type { Anchor } from '../kit/labels';
import { onEnd, type Dictionary } from '../kit/scope';
import { TouchScrollPanel } from '../kit/touch-scroll-panel';
import type { PreferenceTable } from './preference-table';
import ownStyles from './settings.css';

/** What header, tabs and margins take of the dialog's height. */
const FRAME_HEIGHT = 160;

/** A tab for each section of a view. */
export class PreferenceDialog extends TabbedDialog {
  private readonly pages: HTMLElement[] = [];

  constructor(dictionary: Dictionary) {
    super(dictionary, 'omx-tabs-dialog omx-charts-settings');
    this.headerText.setKey('mob.chart.settings');
    this.enableDrag();
  }

  /** The caller gives the tab's link its caption. */
  addTab(table: PreferenceTable, tabClasses: string): Anchor {
    const page = new TouchScrollPanel(table.element, this.signal).element;
    return this.tabs.addTab(`omx-charts-tab${this.pages.push(page)}`, page, tabClasses);
  }

  override center(): void {
    const styles = element('style', '', kitStyles, ownStyles);
    document.head.append(styles);
    onEnd(this.signal, () => styles.remove());
    super.center();
    const height = this.element.offsetHeight - FRAME_HEIGHT;
    for (const page of this.pages) setPixels(page, { height });
  }
}
