import { loadKitModals } from '@ui/modal/modal-opener';

/**
 * Fetches what a login may need. If such a script were missing only after "Log in", the page would be loaded anew, and
 * the client would type again. One that can't be had now is asked for once more at its use.
 */
export const fetchLoginParts = (): Promise<unknown> =>
  Promise.allSettled([
    loadKitModals(),
    import('@shell/session/member-area-login'),
    import('../two-step/two-step-verification.service'),
    import('../two-step/verification-modal.service').then(({ loadLoginDialogs }) => loadLoginDialogs()),
  ]);
