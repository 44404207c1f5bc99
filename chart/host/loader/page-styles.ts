/*
 * Gives the places of charts a look while they wait and a text if no chart will come. Both
 * exported functions leave their work to `once`, which does it immediately if the document has got
 * far enough and otherwise looks again every 50 ms.
 */
import type { PageWindow } from './browser';

/** Turns every element of these classes into a spinner until the engine fills it. */
export function showSpinnerStyle(window: PageWindow, baseUrl: string): void {
  // A body is enough here, since the rule also covers elements that are added later. The quotes
  // around the image's address keep brackets in it from ending the `url()`.
  once(
    window,
    ({ body }) => Boolean(body),
    () =>
      addStyle(
        window,
        `.loader,.OmbrixWidget{display:block;position:relative;width:60px;height:60px;border-radius:100%;
      border-top:1px solid transparent;animation:spin 1s linear infinite;
      background:url(${JSON.stringify(`${baseUrl}images/loaders/loader.png?v=1`)}) center no-repeat}
      @keyframes spin{to{transform:rotate(360deg)}}`,
      ),
  );
}

/** Says in every element that the engine was to fill why it can't. */
export function showVersionError(window: PageWindow, message: string): void {
  // Waits for the complete page, because places that are parsed later would be missed.
  once(
    window,
    ({ readyState }) => readyState === 'complete',
    () => {
      addStyle(
        window,
        '.omx-unsupportedBrowser{font-family:Arial;text-align:center;position:relative;top:45%;width:97%}',
      );
      for (const container of window.document.querySelectorAll<HTMLElement>(
        '.OmbrixWidget,.OmbrixTerminal',
      )) {
        const text = window.document.createElement('div');
        text.className = 'omx-unsupportedBrowser';
        text.textContent = message;
        // The inline colour replaces the whole background, including the spinner's picture.
        container.style.background = 'white';
        container.replaceChildren(text);
      }
    },
  );
}

function once(window: PageWindow, when: (document: Document) => boolean, run: () => void): void {
  if (when(window.document)) run();
  else window.setTimeout(() => once(window, when, run), 50);
}

function addStyle(window: PageWindow, css: string): void {
  const style = window.document.createElement('style');
  style.textContent = css;
  window.document.body.append(style);
}
