import { Observable } from 'rxjs';

export enum KycResult {
  SUCCESS,
  ERROR,
  INTERRUPTED,
  PENDING,
}

export interface Launcher {
  /** The SDK starts with the subscription. It calls `renew` when its token has run out. */
  launch(token: string, configuration: { lang: string }, renew: () => Promise<string>): Observable<KycResult>;
  close(): void;
}
