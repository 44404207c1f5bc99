/**
 * The dialog that lies over everything else, if one is open. The page itself knows: asking the kit's controller
 * would bring all of its dialogs into the first load.
 */
export const topModal = (page: Document): HTMLIonModalElement | undefined =>
  [...page.querySelectorAll<HTMLIonModalElement>('ion-modal:not(.overlay-hidden)')].at(-1);
