type Modal = HTMLElement & { dismiss(): Promise<boolean> };

/** The dialog that only its own button closes. */
export const MANDATORY_UPDATE_ID = 'mandatory-upgrade-modal';

/** Ids of the dialogs that stay open when all others are closed. */
export const StaticModalKeys: readonly string[] = [
  'cookie-modal',
  'no-connectivity-modal',
  'welcome-tour-modal',
  MANDATORY_UPDATE_ID,
];

/**
 * The dialog or menu that lies over everything else, if one is open or opening. One that is still hidden could not be
 * closed. The page itself knows: asking the kit's controller would bring all of its dialogs into the first load.
 */
export const topModal = (page: Document): Modal | undefined =>
  [...page.querySelectorAll<Modal>(':is(ion-modal, ion-popover):not(.overlay-hidden)')].at(-1);

/** Whether the screen had something else open over itself, such as a full chart, and has closed it. */
export const closesOwnLayer = (page: Document): boolean =>
  !page.dispatchEvent(new Event('kxback', { cancelable: true }));

/** Closes the open dialogs from the top, down to the first one that has to stay. */
export async function dismissModals(page: Document): Promise<void> {
  for (;;) {
    const modal = topModal(page);
    if (!modal || StaticModalKeys.includes(modal.id)) return;
    // answers false also for one that was on its way out already
    await modal.dismiss();
    if (topModal(page) === modal) return;
  }
}
