import { Injectable, type Type, inject } from '@angular/core';
import { type Observable, defer, map, of, switchMap, take, tap } from 'rxjs';
import type { AuthorizeResponse } from '@sdk/users/login';
import { ModalOpener, type ModalRequest } from '@ui/modal/modal-opener';
import { type ModalOptions, defaultModalOptions } from '@ui/modal/modal-options';
import { kitOptions } from '@ui/modal/modal.service';

type With<Props> = ModalOptions & { props: Props };
type OfLogin<Props = unknown> = With<Props & { deviceId: string | null }>;

const dialogs = {
  sms: async () => (await import('./dialogs/sms-verification-modal.component')).SmsVerificationModalComponent,
  equipment: async () =>
    (await import('./dialogs/equipment-verification-modal.component')).EquipmentVerificationModalComponent,
  totp: async () =>
    (await import('./dialogs/totp-verification-modal.component')).TotpVerificationModalComponent,
  jurisdiction: async () =>
    (await import('./dialogs/jurisdiction-verification-modal.component'))
      .JurisdictionVerificationModalComponent,
  smsFactor: async () =>
    (await import('./dialogs/sms-2fa-verification-modal.component')).Sms2faVerificationModalComponent,
  registration: async () =>
    (await import('./dialogs/totp-registration-modal.component')).TotpRegistrationModalComponent,
  deactivation: async () =>
    (await import('./dialogs/totp-deactivation-modal.component')).TotpDeactivationModalComponent,
} satisfies Record<string, () => Promise<Type<unknown>>>;

/** Fetches those that a login may open. */
export const loadLoginDialogs = () =>
  Promise.all([
    dialogs.sms(),
    dialogs.equipment(),
    dialogs.totp(),
    dialogs.jurisdiction(),
    dialogs.smsFactor(),
  ]);

/** The server asks during a login, which may go on while the first screen comes. */
const atLogin = { isUnasked: true };

/** Each dialog opens when its stream is subscribed, and answers once it has gone: with nothing on the way back. */
@Injectable({ providedIn: 'root' })
export class VerificationModalService {
  private readonly opener = inject(ModalOpener);

  showSMS = (options: OfLogin<{ length: number }>) => this.open<AuthorizeResponse>('sms', options, atLogin);
  showEquipment = (options: OfLogin) => this.open<AuthorizeResponse>('equipment', options, atLogin);
  showTOTP = (options: OfLogin) => this.open<AuthorizeResponse>('totp', options, atLogin);
  /** Gives the code of the one that was chosen. */
  showJurisdictions = (options: With<{ jurisdictions: readonly string[] }>) =>
    this.open<string>('jurisdiction', options, atLogin);
  /** True once the personal area has accepted the code. A check goes on to its end when the client leaves it. */
  showSmsFactor = (): Observable<true | undefined> =>
    defer(() => {
      let check: Observable<true> | undefined;
      const onCheck = (sent: typeof check) => void (check = sent);
      return this.open<true>('smsFactor', { props: { onCheck } }).pipe(
        switchMap((isAccepted) => check ?? of(isAccepted)),
        take(1),
      );
    });
  /** Gives the secret, and stores nothing. */
  showTotpRegistration = (options?: ModalOptions) => this.open<string>('registration', options);
  /** Gives whether the client wants the secret removed. */
  showTotpDeactivation = (options?: ModalOptions) => this.open('deactivation', options).pipe(map(Boolean));

  private open<Result>(
    name: keyof typeof dialogs,
    options: ModalOptions = {},
    behavior: Partial<ModalRequest> = {},
  ): Observable<Result | undefined> {
    return defer(() => {
      let shown: HTMLIonModalElement | undefined;
      return this.opener
        .open<Result>({
          ...kitOptions({ ...defaultModalOptions, ...options }),
          load: dialogs[name],
          props: options.props,
          classes: ['kx-modal', 'full-screen', options.modalClass],
          resultWhen: 'closed',
          ...behavior,
          opened: (modal) => (shown = modal),
        })
        .pipe(
          // nobody is asked for what nobody waits for any more
          tap({ next: () => (shown = undefined), unsubscribe: () => void shown?.dismiss() }),
        );
    });
  }
}
