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
