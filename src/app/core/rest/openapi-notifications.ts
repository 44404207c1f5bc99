import { Injectable, inject } from '@angular/core';
import { type Observable, filter, map } from 'rxjs';
import { OPENAPI_WS_NETWORK } from '../network/tokens';
import type { VerificationStep } from './profile';
import type { PersonalTransaction } from './wallet';

/** What changes in the personal area while the client is looking. */
@Injectable({ providedIn: 'root' })
export class OpenapiNotifications {
  private readonly openapiWs = inject(OPENAPI_WS_NETWORK);

  /** A deposit or a withdrawal has moved on. */
  onTransactionResponse(): Observable<PersonalTransaction> {
    return this.on('TransactionResponseNotification');
  }

  onVerificationControl(): Observable<VerificationStep> {
    return this.on('VerificationControlNotification');
  }

  private on<Content>(name: string): Observable<Content> {
    return this.openapiWs.onNotification().pipe(
      filter(({ type }) => type === name),
      map(({ msg }) => msg as Content),
    );
  }
}
