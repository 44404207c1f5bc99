/*
 * Looks for visible faults in the live page and returns them as strings, so that a test can expect
 * an empty list. `flawsOf` searches words and loaders, and `crampedOf` measures where the lines of
 * text lie. Their helpers stand inside the `evaluate` callbacks because those are serialised into
 * the browser, where nothing of this module's scope exists.
 */
import type { Page } from '@playwright/test';

/** What is wrong with the page as the client sees it, or has it read out. */
export const flawsOf = (page: Page) =>
  page.evaluate(() => {
    const inView = (element: Element) => {
      const { top, height } = element.getBoundingClientRect();
      return height > 0 && top < innerHeight && element.checkVisibility({ visibilityProperty: true });
    };
    const loaders = [...document.querySelectorAll('kx-loader, ion-spinner, [aria-busy=true]')].filter(inView);
    // `innerText` holds neither attributes nor what is typed into a field, so these are gathered
    // separately.
    const labels = [...document.querySelectorAll('[aria-label], [placeholder], [alt], input')].flatMap(
      (element) => [
        ...['aria-label', 'placeholder', 'alt'].map((name) => element.getAttribute(name)),
        element instanceof HTMLInputElement ? element.value : '',
      ],
    );
    const words = [document.body.innerText, ...labels].join(' ').split(/\s+/);
    // Most patterns match within a word, as in `$NaN`, but `null` has to be the whole word.
    const broken = /NaN|undefined|Infinity|^null$|\[object|\{\{/;
    // The shape of a translation key that was left untranslated: `orders.title` matches, `Orders`
    // and `1.25` don't. Sample addresses that end in `.example` have the same shape and are let
    // through below.
    const key = /^[a-z][\w-]+(\.[a-z][\w-]*)+$/;
    return [
      ...loaders.map((loader) => `a loader in ${loader.parentElement!.closest(':not(div)')!.localName}`),
      ...words.filter((word) => broken.test(word) || (key.test(word) && !word.endsWith('.example'))),
    ];
  });

/** What lacks room: words that are broken, texts that lie over one another, and labels that lie on their field's edge. */
export const crampedOf = (page: Page) =>
  page.evaluate(() => {
    interface ShownText {
      node: Text;
      parent: Element;
      lines: DOMRect[];
    }

    function shownTexts(): ShownText[] {
      const shown: ShownText[] = [];
      const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
      while (walker.nextNode()) {
        const node = walker.currentNode as Text;
        const parent = node.parentElement!;
        const isVisible = parent.checkVisibility({ visibilityProperty: true, opacityProperty: true });
        if (node.data.trim() && isVisible) shown.push({ node, parent, lines: visibleLines(node, parent) });
      }
      return shown;
    }

    function linesOf(text: Text, from = 0, to = text.length): DOMRect[] {
      const range = document.createRange();
      range.setStart(text, from);
      range.setEnd(text, to);
      // Drops slivers of up to a pixel, which show no letter.
      return [...range.getClientRects()].filter(({ width }) => width > 1);
    }

    function visibleLines(text: Text, parent: Element): DOMRect[] {
      const lines = linesOf(text);
      // A range reports the full width of a text even where its parent clips it. A line of 300
      // pixels in a clipping parent of 100 that starts at the same place is cut to 100, so its
      // hidden rest can't overlap anything.
      if (getComputedStyle(parent).overflowX === 'visible') return lines;
      const { left, width } = parent.getBoundingClientRect();
      return lines.map(
        (line) => new DOMRect(Math.max(line.x, left), line.y, Math.min(line.width, width), line.height),
      );
    }

    // Tests pieces of 3 to 12 letters, or of 2 small ones: a word of 15 is taken as 12 and 3, so a
    // break exactly between them isn't reported. Hyphens end a piece, which allows a break there.
    const brokenWords = ({ node }: ShownText) =>
      [...node.data.matchAll(/\p{L}?\p{Ll}{2,11}/gu)].flatMap(({ 0: word, index }) => {
        const [first, ...others] = linesOf(node, index, index + word.length);
        // A piece on one line has a single box or boxes of about the same height; one that starts
        // over 5 pixels lower is on the next line.
        return others.some(({ top }) => top > first!.top + 5) ? word : [];
      });

    const lieOver = (one: ShownText, other: ShownText) =>
      one.lines.some((a) => other.lines.some((b) => areBothSeen(a, b, [one.parent, other.parent])));

    /** Whether both lines can be seen where they meet. */
    function areBothSeen(a: DOMRect, b: DOMRect, parents: Element[]): boolean {
      const left = Math.max(a.left, b.left);
      const top = Math.max(a.top, b.top);
      const width = Math.min(a.right, b.right) - left;
      const height = Math.min(a.bottom, b.bottom) - top;
      // Apart from each other, the lines give a negative width or height. Small overlaps are let
      // through, since the boxes of neighbouring lines may touch without their letters doing so.
      if (width < 3 || height < 8) return false;
      // The topmost element at the middle of the overlap. It is null outside the window, so just
      // what is scrolled into view gets reported.
      const upper = document.elementFromPoint(left + width / 2, top + height / 2);
      if (!upper || !parents.includes(upper)) return false;
      // what has a ground of its own hides the other one
      let box = upper;
      // Climbs from the upper text to the first ancestor that holds both. That one's background
      // lies beneath both texts, so the loop ends before testing it.
      while (!parents.every((each) => box.contains(each))) {
        if (!/transparent|, 0\)/.test(getComputedStyle(box).backgroundColor)) return false;
        box = box.parentElement!;
      }
      return true;
    }

    const texts = shownTexts();
    const wordsOf = ({ node }: ShownText) => node.data.trim();
    // Comparing with later texts only takes each pair once, and no text with itself: three texts
    // give three pairs.
    const pairs = texts.flatMap((one, at) =>
      texts
        .slice(at + 1)
        .filter((other) => lieOver(one, other))
        .map((other) => `${wordsOf(one)} / ${wordsOf(other)}`),
    );
    const lowLabels = [...document.querySelectorAll('ion-input, ion-textarea')].filter((field) => {
      const label = field.shadowRoot?.querySelector('.label-text');
      // The label must end at least 8 pixels above the field's lower edge: in a field that ends at
      // 100, one that ends at 95 is reported.
      return label && label.getBoundingClientRect().bottom > field.getBoundingClientRect().bottom - 8;
    });
    return [
      ...texts.flatMap(brokenWords),
      ...pairs,
      ...lowLabels.map((field) => `the label of ${field.id || field.localName}`),
    ];
  });
