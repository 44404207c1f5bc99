import { Directive, type OnDestroy, type OnInit, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { type Subscription, filter } from 'rxjs';
import { ConnectionStatus } from '@core/state/connection-status';
import { selectConnectionStatus } from '@core/state/selectors';
import { AppStateAwareBase } from './app-state-aware';

/** Base of a screen that loads its data after every login, the one on a new connection too. */
@Directive()
export abstract class ConnectionAwareBase extends AppStateAwareBase implements OnInit, OnDestroy {
  protected readonly store = inject(Store);
  private readiness?: Subscription;

  override ngOnInit(): void {
    super.ngOnInit();
    this.readiness = this.store
      .select(selectConnectionStatus)
      .pipe(filter((status) => status === ConnectionStatus.Ready))
      .subscribe(() => this.onConnectionReady());
  }

  override ngOnDestroy(): void {
    this.readiness?.unsubscribe();
    super.ngOnDestroy();
  }

  /** Also called at the start, when the connection is ready already. */
  protected onConnectionReady(): void {}
}
