/*
 * Keeps a strip of links with a set of pages and shows one page at a time. addTab builds link,
 * list item and page, records them together in tabs and selects the newcomer. A press on a link
 * goes through selectTab, which turns the id into an index, to selectTabAt, which sets visibility,
 * highlight and ARIA state for the whole list. No field stores the selection; it lives in the DOM
 * alone.
 */
import { Logger } from '../../ground/log/logger';
import { element, onPress, panel, setVisible } from './elements';
import { Anchor } from './labels';
import type { Scope } from './scope';

interface Tab {
  readonly id: string;
  readonly item: HTMLElement;
  readonly link: HTMLElement;
  readonly page: HTMLElement;
}

export class TabControl {
  private readonly strip = element('ul', 'omx-tabs-nav omx-helper-reset omx-tabs-header omx-corner-all');
  readonly element = panel('omx-tabs omx-tabs-content omx-corner-all omx-tabs-vertical', this.strip);
  private readonly tabs: Tab[] = [];

  constructor(private readonly scope: Scope) {
    this.strip.setAttribute('role', 'tablist');
  }

  /** Shows the new tab. The caller gives its link a text. */
  addTab(id: string, content: HTMLElement, classes = ''): Anchor {
    const anchor = new Anchor(this.scope, 'omx-tabs-anchor');
    const link = Object.assign(anchor.element, { id });
    onPress(link, 'tab', () => {
      Logger.get().debug('pageId');
      this.selectTab(id);
      Logger.get().debug('end pageId');
    });
    const item = element('li', `omx-tabs-default ${classes}`, link);
    const page = panel('omx-tabs-panel omx-tabs-content', content);
    this.tabs.push({ id, item, link, page });
    this.strip.append(item);
    this.element.append(page);
    // The caller sets the link's text after this returns, so the captions take it up at the next
    // selection.
    this.selectTab(id);
    return anchor;
  }

  selectTab(id: string): void {
    this.selectTabAt(this.tabs.findIndex((tab) => tab.id === id));
  }

  selectTabAt(index: number): void {
    // An id nobody added gives -1 from findIndex, and a missing index leaves the present selection
    // untouched.
    if (!this.tabs[index]) return;
    this.tabs.forEach(({ item, link, page }, at) => {
      setVisible(page, at === index);
      item.classList.toggle('omx-active', at === index);
      link.ariaSelected = String(at === index);
      // the stylesheet repeats it as the page's heading
      page.dataset['caption'] = link.textContent;
    });
  }
}
