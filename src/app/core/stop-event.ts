/** Nobody else gets to see the event, not even another listener of the same element. */
export function stopEvent(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
