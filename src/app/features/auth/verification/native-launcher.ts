/*
 * Runs the identity SDK of the phone and turns its callbacks into one result. Each subscription
 * builds a new SDK with token, language and handlers, and keeps it in `sdk` for `close`. The
 * status `Pending` counts as success and the end of the SDK's screens as an interruption;
 * whichever comes first completes the stream.
 */
import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { LOGGER } from '@core/tokens';
import { KycResult, type Launcher } from './launcher';

interface NativeSdk {
  /** Settles when the SDK's screens have gone. */
  launch(): Promise<unknown>;
  dismiss(): void;
}
interface NativeBuilder {
  withLocale(language: string): NativeBuilder;
  withHandlers(handlers: {
    onEvent(event: unknown): void;
    onStatusChanged(event: { newStatus: string }): void;
  }): NativeBuilder;
  build(): NativeSdk;
}

@Injectable({ providedIn: 'root' })
export class SumsubNativeLauncher implements Launcher {
  private readonly logger = inject(LOGGER);
  /**
   * Holds the SDK built last, so `close` doesn't reach an earlier one.
   */
  private sdk: NativeSdk | undefined;

  launch(token: string, { lang }: { lang: string }, renew: () => Promise<string>): Observable<KycResult> {
    return new Observable((results) => {
      // the phone's bridge puts the plugin into the page
      const { SNSMobileSDK } = globalThis as {
        SNSMobileSDK?: { init(token: string, renew: () => Promise<string>): NativeBuilder };
      };
      // Thrown while subscribing, so it reaches the subscriber as an error of the stream.
      if (!SNSMobileSDK) throw new Error('The identity SDK is not available');
      // Completing makes every later call void: after `Pending` has given `SUCCESS`, the
      // `INTERRUPTED` of the closing screens is dropped.
      const end = (result: KycResult) => {
        results.next(result);
        results.complete();
      };
      const onEvent = (event: unknown) => this.logger.info(`onSNSEvent: ${JSON.stringify(event)}`);
      const onStatusChanged = (event: { newStatus: string }) => {
        onEvent(event);
        if (event.newStatus === 'Pending') end(KycResult.SUCCESS);
      };
      this.sdk = SNSMobileSDK.init(token, renew)
        .withLocale(lang)
        .withHandlers({ onEvent, onStatusChanged })
        .build();
      const interrupt = () => end(KycResult.INTERRUPTED);
      // A launch that rejects also counts as interrupted and gives no error.
      this.sdk.launch().then(interrupt, interrupt);
    });
  }

  close(): void {
    this.sdk?.dismiss();
  }
}
