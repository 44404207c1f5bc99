type Modal = HTMLElement & { dismiss(): Promise<boolean> };

/** The dialog that only its own button closes. */
export const MANDATORY_UPDATE_ID = 'mandatory-upgrade-modal';

/**
 * The dialog that lies over everything else, if one is open or opening. The page itself knows: asking the kit's controller
 * would bring all of its dialogs into the first load.
 */
export const topModal = (page: Document): Modal | undefined =>
  [...page.querySelectorAll<Modal>('ion-modal')].at(-1);
