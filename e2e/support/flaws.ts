import type { Page } from '@playwright/test';

/** What is wrong with the page as the client sees it, or has it read out. */
export const flawsOf = (page: Page) =>
  page.evaluate(() => {
    const inView = (element: Element) => {
      const { top, height } = element.getBoundingClientRect();
      return height > 0 && top < innerHeight && element.checkVisibility({ visibilityProperty: true });
    };
    const loaders = [...document.querySelectorAll('kx-loader, ion-spinner, [aria-busy=true]')].filter(inView);
    const labels = [...document.querySelectorAll('[aria-label], [placeholder], [alt], input')].flatMap(
      (element) => [
        ...['aria-label', 'placeholder', 'alt'].map((name) => element.getAttribute(name)),
        element instanceof HTMLInputElement ? element.value : '',
      ],
    );
    const words = [document.body.innerText, ...labels].join(' ').split(/\s+/);
    const broken = /NaN|undefined|Infinity|^null$|\[object|\{\{/;
    const key = /^[a-z][\w-]+(\.[a-z][\w-]*)+$/;
    return [
      ...loaders.map((loader) => `a loader in ${loader.parentElement!.closest(':not(div)')!.localName}`),
      ...words.filter((word) => broken.test(word) || (key.test(word) && !word.endsWith('.example'))),
    ];
  });

/** Words that are broken for want of room, texts that lie over one another, and labels that lie on their field's edge. */
export const crampedOf = (page: Page) =>
  page.evaluate(() => {
    const isSolid = (element: Element) =>
      !/transparent|, 0\)/.test(getComputedStyle(element).backgroundColor);
    const linesOf = (text: Node, from: number, to: number) => {
      const range = document.createRange();
      range.setStart(text, from);
      range.setEnd(text, to);
      return [...range.getClientRects()].filter(({ width }) => width > 1);
    };
    const texts: { words: string; parent: Element; lines: DOMRect[] }[] = [];
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    const broken: string[] = [];
    while (walker.nextNode()) {
      const text = walker.currentNode as Text;
      const parent = text.parentElement!;
      if (!text.data.trim() || !parent.checkVisibility({ visibilityProperty: true, opacityProperty: true }))
        continue;
      for (const { 0: word, index } of text.data.matchAll(/\p{L}?\p{Ll}{2,11}/gu)) {
        const [first, ...others] = linesOf(text, index, index + word.length);
        if (others.some(({ top }) => top > first!.top + 5)) broken.push(word);
      }
      const { left, width } = parent.getBoundingClientRect();
      const isCut = getComputedStyle(parent).overflowX !== 'visible';
      const lines = linesOf(text, 0, text.length).map((line) =>
        isCut ? new DOMRect(Math.max(line.x, left), line.y, Math.min(line.width, width), line.height) : line,
      );
      texts.push({ words: text.data.trim(), parent, lines });
    }
    const lieOver = (one: (typeof texts)[number], other: (typeof texts)[number]) =>
      one.lines.some((a) =>
        other.lines.some((b) => {
          const left = Math.max(a.left, b.left);
          const top = Math.max(a.top, b.top);
          const width = Math.min(a.right, b.right) - left;
          const height = Math.min(a.bottom, b.bottom) - top;
          if (width < 3 || height < 8) return false;
          const upper = document.elementFromPoint(left + width / 2, top + height / 2);
          const pair = [one.parent, other.parent];
          if (!upper || !pair.includes(upper)) return false;
          // what has a ground of its own hides the other one
          for (let box = upper; !pair.every((each) => box.contains(each)); box = box.parentElement!)
            if (isSolid(box)) return false;
          return true;
        }),
      );
    const over = texts.flatMap((one, at) =>
      texts.slice(at + 1).flatMap((other) => (lieOver(one, other) ? `${one.words} / ${other.words}` : [])),
    );
    const low = [...document.querySelectorAll('ion-input, ion-textarea')].filter((field) => {
      const label = field.shadowRoot?.querySelector('.label-text');
      return label && label.getBoundingClientRect().bottom > field.getBoundingClientRect().bottom - 8;
    });
    return [...broken, ...over, ...low.map((field) => `the label of ${field.id || field.localName}`)];
  });
