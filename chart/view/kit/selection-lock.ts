import { element } from './elements';

const LOCKED = 'omx-global-disableSelectionOverride';

/** Ends the lock, while there is one. */
let unlock: (() => void) | null = null;

/** Until `enableSelection`, a drag selects no text of the page, and whatever gets the focus loses it to a decoy. */
export function disableSelection(): void {
  if (unlock) return;
  const { classList } = document.documentElement;
  const decoy = Object.assign(element('input', 'omx-selectionFakeInput'), { type: 'button' });
  const redirect = () => decoy.focus({ preventScroll: true });
  classList.add(LOCKED);
  document.body.append(decoy);
  document.addEventListener('focus', redirect, true);
  unlock = () => {
    classList.remove(LOCKED);
    decoy.remove();
    document.removeEventListener('focus', redirect, true);
  };
}

export function enableSelection(): void {
  unlock?.();
  unlock = null;
}
