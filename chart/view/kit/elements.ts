/** Children that are strings go in as text, never as markup. */
export function element<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  classes = '',
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Tag] {
  const made = document.createElement(tag);
  if (classes) made.className = classes;
  made.append(...children);
  return made;
}

export function panel(classes = '', ...children: (Node | string)[]): HTMLDivElement {
  return element('div', classes, ...children);
}

export function setVisible(target: HTMLElement, visible: boolean): void {
  target.style.display = visible ? '' : 'none';
}

export function setPixels(
  target: HTMLElement,
  lengths: Partial<Record<'left' | 'top' | 'width' | 'height', number>>,
): void {
  for (const [name, length] of Object.entries(lengths)) target.style.setProperty(name, `${length}px`);
}

/** Whole pixels; a length in any other unit counts as 0. */
export function pixelValue(length: string): number {
  return length.endsWith('px') ? Math.trunc(parseFloat(length)) : 0;
}

/** The sum of some lengths of an element's computed style. */
export function computedPixels(target: Element, ...properties: string[]): number {
  const style = getComputedStyle(target);
  return properties.reduce((sum, property) => sum + pixelValue(style.getPropertyValue(property)), 0);
}

/** Lets the keyboard reach and press what is no button of the browser's. */
export function onPress(target: HTMLElement, role: string, press: () => void): void {
  target.tabIndex = 0;
  target.setAttribute('role', role);
  target.addEventListener('click', press);
  target.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    press();
  });
}

/** Follows a pressed pointer over the whole page, until it is lifted or the answer is called. */
export function followPointer(
  { pointerId }: PointerEvent,
  move: (event: PointerEvent) => void,
  end: () => void,
): () => void {
  const following = new AbortController();
  const options = { signal: following.signal, capture: true };
  const stop = () => following.abort();
  following.signal.addEventListener('abort', end);
  document.addEventListener('pointermove', (event) => event.pointerId === pointerId && move(event), options);
  for (const type of ['pointerup', 'pointercancel'] as const) {
    document.addEventListener(type, (event) => event.pointerId === pointerId && stop(), options);
  }
  return stop;
}
