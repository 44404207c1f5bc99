import { ElementRef, inject } from '@angular/core';

/** Closes the dialog that the component stands in, also when an answer comes while another one lies over it. */
export function injectClose<Result = never>(): (result?: Result) => void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return (result) => void host.closest('ion-modal')?.dismiss(result);
}
