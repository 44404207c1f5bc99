import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { distinctUntilChanged, filter, map, switchMap, take, tap } from 'rxjs';
import { selectAppReady, selectApplicationState } from '@core/state/selectors';
import { KeyboardService } from '../phone/keyboard.service';
import { PushNotificationService } from '../push/push-notification.service';
import { AppUpdateService } from '../updates/app-update.service';

@Injectable({ providedIn: 'root' })
export class PhoneStart {
  private readonly store = inject(Store);
  private readonly keyboard = inject(KeyboardService);
  private readonly push = inject(PushNotificationService);
  private readonly updates = inject(AppUpdateService);

  start(): void {
    this.keyboard.setupKeyboard();
    const inForeground = this.store.select(selectApplicationState).pipe(
      map((state) => state !== 'background'),
      distinctUntilChanged(),
      filter(Boolean),
    );
    this.store
      .select(selectAppReady)
      .pipe(
        filter(Boolean),
        take(1),
        tap(() => this.push.setupPushNotifications()),
        switchMap(() => inForeground),
      )
      .subscribe(() => void this.updates.checkForUpdate());
  }
}
