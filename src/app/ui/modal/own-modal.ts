import { ElementRef, inject } from '@angular/core';

/**
 * The dialog that the component stands in; the kit's controller knows only the topmost. Don't keep this in a field
 * named `modal`: the kit overwrites that one.
 */
export function injectOwnModal(): () => HTMLIonModalElement | null {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return () => host.closest('ion-modal');
}

/** Closes that dialog and no other, however late and however often it is called. */
export function injectClose<Result = never>(): (result?: Result) => void {
  const modal = injectOwnModal();
  return (result) => void modal()?.dismiss(result);
}
