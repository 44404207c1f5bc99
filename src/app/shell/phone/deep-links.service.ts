import { Injectable, Injector, type OnDestroy, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { filter, firstValueFrom } from 'rxjs';
import { App } from '@core/phone';
import { selectAppReady } from '@core/state/selectors';
import { pathOf } from '@core/path-of';
import { LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { injectAttempt } from '../platform/attempt';
import { insist } from '../routes/insist';

const MARK = '/deep';
const WAITING = 'app_waiting_link';

/** What follows the last mark; without one, the whole address. */
export const deepLinkTarget = (url: string): string => url.split(MARK).at(-1)!;

/** Leads from an address that has opened the app to its screen. */
@Injectable({ providedIn: 'root' })
export class DeepLinksService implements OnDestroy {
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly logger = inject(LOGGER);
  private readonly ready = inject(Store).select(selectAppReady).pipe(filter(Boolean));
  private readonly attempt = injectAttempt();
  private readonly session = inject(WindowRef).NativeWindow.sessionStorage;
  private listener?: ReturnType<typeof App.addListener>;

  setupDeepLinks(): void {
    this.listener = App.addListener('appUrlOpen', ({ url }) =>
      this.attempt('Deep Link:', () => this.open(url)),
    );
    void this.attempt('Deep Link:', async () => {
      const url = this.session.getItem(WAITING);
      if (url) await this.open(url);
    });
  }

  ngOnDestroy(): void {
    void this.listener?.then((listener) => listener.remove());
  }

  private async open(url: string): Promise<void> {
    // what follows the path can let somebody in
    this.logger.info(`Deep Link as ${url.includes(MARK) ? 'Routed' : 'Standard'} Navigation: ${pathOf(url)}`);
    // an app that starts without a network begins anew when there is one
    this.session.setItem(WAITING, url);
    // the introduction of a first start is a dialog too, and is not to be closed
    const [{ ModalService }] = await Promise.all([
      import('@ui/modal/modal.service'),
      firstValueFrom(this.ready),
    ]);
    this.session.removeItem(WAITING);
    await this.injector.get(ModalService).dismissAll();
    await insist(this.router, () => this.router.navigateByUrl(deepLinkTarget(url), { replaceUrl: true }));
  }
}
