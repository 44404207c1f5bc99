import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store, createSelector } from '@ngrx/store';
import { filter, firstValueFrom } from 'rxjs';
import { ConnectionStatus } from '@core/state/connection-status';
import { selectConnectionStatus, selectIdentity, selectLoginResponse } from '@core/state/selectors';
import { StorageService } from '@core/storage/storage.service';
import { injectCommands } from '@sdk/inject-commands';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { ModalService } from '@ui/modal/modal.service';
import { BrowserService } from '../browser.service';
import { insist } from '../routes/insist';
import { MemberAreaUrlBuilderService } from '../member-area/member-area-url-builder.service';
import { type PushPayload, type PushRouteContext, pushNotificationRoutes } from './push-routes';

/** Who is there, once a login over the present connection has been answered. */
const selectReadyIdentity = createSelector(
  selectConnectionStatus,
  selectLoginResponse,
  selectIdentity,
  (status, login, identity) => status === ConnectionStatus.Ready && login && identity,
);

/** Opens the screen of a tapped notification. A tap that starts or wakes the app is served after the login. */
@Injectable({ providedIn: 'root' })
export class PushRouter {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly urlBuilder = inject(MemberAreaUrlBuilderService);
  private readonly modals = inject(ModalService);
  private readonly browser = inject(BrowserService);
  private readonly instruments = injectCommands(InstrumentService);
  private readonly identity = this.store.selectSignal(selectIdentity);
  /** Of several that wait, only the last one opens its screen. */
  private tapped?: PushPayload;

  async open(data: PushPayload): Promise<void> {
    const route = pushNotificationRoutes.get(data.type ?? '');
    if (!route || route.needs?.some((key) => !data[key])) return;
    this.tapped = data;
    const { isGuest, isLK2, login } = await firstValueFrom(
      this.store.select(selectReadyIdentity).pipe(filter(Boolean)),
    );
    if (isGuest && route.forClients) return;

    const { store, storage, urlBuilder, instruments, router } = this;
    const currentUrl = router.url;
    const who = { isGuest, isLK2 };
    const push: PushRouteContext = { data, ...who, store, storage, urlBuilder, instruments, currentUrl };
    await route.load?.(push);
    const target = await route.target(push);
    const isWanted = () => this.tapped === data && this.isStill(login);
    if (!isWanted()) return;
    await this.modals.dismissAll();
    route.choose?.(push);
    await insist(router, () =>
      typeof target === 'string'
        ? router.navigateByUrl(target)
        : router.navigate(target.path, { queryParams: target.query ?? {} }),
    );
    const link = await route.link?.(push);
    if (isWanted()) this.browser.openBeside(link);
  }

  /** The push may have been another client's. Nobody has taken his place while the line is away. */
  private isStill(login: string): boolean {
    const identity = this.identity();
    return identity === undefined || identity?.login === login;
  }
}
