/*
 * Runs the web SDK in a dialog and translates its review messages into results. The SDK is loaded
 * on subscription, built with token and language, and handed to the dialog component, which
 * launches it. The stream stays open through `PENDING` and `ERROR` and ends with `SUCCESS` or
 * `INTERRUPTED`. `close` dismisses the dialogs, and the end of a dialog in turn destroys its SDK.
 */
import { Injectable, inject } from '@angular/core';
import { Observable, defer, switchMap } from 'rxjs';
import { LazyLoadingScriptService } from '@core/lazy-loading-script.service';
import { APP_ENVIRONMENT, LOGGER } from '@core/tokens';
import { ModalOpener } from '@ui/modal/modal-opener';
import { KycResult, type Launcher } from './launcher';
import { SsPwaWrapperComponent } from './ss-pwa-wrapper.component';
import type snsWebSdk from '@sumsub/websdk';

/**
 * Taken from a type import, which leaves nothing at run time, so the package is loaded by the
 * dynamic import in `load` alone.
 */
type WebSdk = typeof snsWebSdk;

interface Review {
  readonly reviewStatus?: string;
  readonly reviewResult?: { readonly reviewAnswer?: string; readonly reviewRejectType?: string };
}

/**
 * `completed` with `GREEN` gives `SUCCESS`, and `completed` with the reject type `RETRY` gives
 * `ERROR`. Any other completed review gives undefined, which `report` passes over. A payload
 * without a status counts as `PENDING`.
 */
function resultOf({ reviewStatus, reviewResult }: Review): KycResult | undefined {
  if (reviewStatus !== 'completed') return KycResult.PENDING;
  if (reviewResult?.reviewAnswer === 'GREEN') return KycResult.SUCCESS;
  return reviewResult?.reviewRejectType === 'RETRY' ? KycResult.ERROR : undefined;
}

@Injectable({ providedIn: 'root' })
export class SumsubWebLauncher implements Launcher {
  private readonly opener = inject(ModalOpener);
  private readonly scripts = inject(LazyLoadingScriptService);
  /**
   * When set, this script is loaded in place of the package.
   */
  private readonly standIn = inject(APP_ENVIRONMENT).identityScript;
  private readonly logger = inject(LOGGER);
  private readonly dialogs = new Set<HTMLIonModalElement>();

  launch(
    token: string,
    configuration: { lang: string },
    renew: () => Promise<string>,
  ): Observable<KycResult> {
    // `defer` puts off the loading until someone subscribes, and turns a failed load into an error
    // of the stream.
    return defer(() => this.load()).pipe(
      switchMap((sdk) => this.show(sdk.init(token, renew).withConf(configuration))),
    );
  }

  close(): void {
    for (const dialog of this.dialogs) void dialog.dismiss();
    this.dialogs.clear();
  }

  private async load(): Promise<WebSdk> {
    if (!this.standIn) return (await import('@sumsub/websdk')).default;
    await this.scripts.loadScriptAsync(this.standIn);
    // The script leaves the SDK on the global object, so this can be read only after the script
    // has loaded.
    return Reflect.get(globalThis, 'snsWebSdk');
  }

  private show(builder: ReturnType<WebSdk['init']>): Observable<KycResult> {
    return new Observable((results) => {
      const report = (result: KycResult | undefined) => {
        // Compared with undefined because `SUCCESS` is 0 and would be lost in a test for truth.
        if (result !== undefined) results.next(result);
        if (result === KycResult.SUCCESS || result === KycResult.INTERRUPTED) results.complete();
      };
      const review = (payload: object) => report(resultOf(payload));
      const ssInstance = builder
        .onMessage((type: string, payload: object) => {
          this.logger.debug(JSON.stringify(type));
          // The same review may also arrive through the two events below; once a success has
          // completed the stream, repeats have no effect.
          if (type === 'idCheck.applicantReviewComplete') review(payload);
        })
        .on('idCheck.onApplicantSubmitted', review)
        .on('idCheck.onApplicantStatusChanged', review)
        .build();
      // outlives the subscription: the SDK is destroyed whichever way its dialog closes
      this.opener
        .open({
          load: () => SsPwaWrapperComponent,
          props: { ssInstance },
          classes: ['kx-modal', 'full-screen'],
          resultWhen: 'closing',
          opened: (dialog) => this.dialogs.add(dialog),
        })
        .subscribe({
          next: () => {
            // Also runs after a success, when `close` takes the dialog away. The SDK is then still
            // destroyed, while the `INTERRUPTED` that follows is dropped by the completed stream.
            ssInstance.destroy();
            report(KycResult.INTERRUPTED);
          },
          error: (failure: unknown) => results.error(failure),
        });
    });
  }
}
