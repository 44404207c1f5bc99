/*
 * Shows loading, empty and failed states, notices, list states and toasts next to each other. One
 * list of severities feeds both the notices and the toast buttons. The notices live in a signal
 * that drop shortens, and nothing puts them back until the component is created again. Toasts go
 * through a service and leave no state here.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { DetailComponent } from '@ui/lists/detail.component';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { EmptyComponent } from '@ui/status/empty.component';
import { ErrorComponent } from '@ui/status/error.component';
import { InfoSectionComponent } from '@ui/status/info-section.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';
import { CopyClipboardComponent } from '@ui/toast/copy-clipboard.component';
import type { ToastData } from '@ui/toast/toast-data';
import { ToastService } from '@ui/toast/toast.service';

/**
 * The const assertion keeps the four literal types, which the notices and the toast buttons need
 * in place of plain strings.
 */
const severities = ['success', 'error', 'warn', 'info'] as const;

/**
 * The list state gets four inputs: null rows, an empty array, null rows with an error, and two
 * rows. Null and an empty array are separate cases, so one can't stand in for the other.
 */
@Component({
  selector: 'kx-gallery-states',
  imports: [
    CopyClipboardComponent,
    DetailComponent,
    EmptyComponent,
    ErrorComponent,
    InfoSectionComponent,
    IonButton,
    ListStateComponent,
    LoaderComponent,
    NotificationComponent,
  ],
  template: `
    <div class="grid grid-cols-1 gap-4 sm:grid-cols-2 lg:grid-cols-4">
      <div class="flex items-center justify-center"><kx-loader /></div>
      <kx-empty secondaryText="Open one and it shows here." text="No positions" />
      <kx-error />
      <kx-error [model]="{ primaryText: 'The server did not answer', action: retry }" />
    </div>
    <div class="mt-4 grid grid-cols-1 gap-3 overflow-hidden p-1 lg:grid-cols-2">
      @for (notice of notices(); track notice.severity) {
        <kx-notification [notification]="notice" (notificationClose)="drop(notice)" />
      }
      <kx-info-section
        button="Verify now"
        desc="It takes five minutes and a passport or an identity card."
        header="Verify yourself to deposit money"
      />
      <kx-copy-clipboard text="GB82WEST12345698765432" />
    </div>
    <div class="mt-4 grid grid-cols-1 gap-4 sm:grid-cols-2">
      <kx-list-state [rows]="null"><ng-template>Rows</ng-template></kx-list-state>
      <kx-list-state [rows]="[]"><ng-template>Rows</ng-template></kx-list-state>
      <kx-list-state error="No answer" [rows]="null"><ng-template>Rows</ng-template></kx-list-state>
      <kx-list-state [rows]="[1, 2]">
        <ng-template>
          <kx-detail label="orders.dialog.volume">100</kx-detail>
          <kx-detail label="positions.dialog.netProfit">+&nbsp;1&nbsp;234.50</kx-detail>
        </ng-template>
      </kx-list-state>
    </div>
    <div class="mt-4 flex flex-wrap gap-2">
      @for (severity of severities; track severity) {
        <ion-button fill="outline" size="small" (click)="show(severity)">Toast: {{ severity }}</ion-button>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StatesSection {
  private readonly toasts = inject(ToastService);
  protected readonly severities = severities;
  /**
   * Returns a promise that resolves after 1.5 seconds, so the caller has something to wait for. It
   * never rejects.
   */
  protected readonly retry = () => new Promise((resolve) => setTimeout(resolve, 1500));

  /**
   * One notice for each severity, which the template uses as the tracking key, so a second notice
   * of the same severity would clash. The action gets the notice as its argument and passes it to
   * drop, so pressing it removes the notice just as closing does.
   */
  protected readonly notices = signal<NotificationModel[]>(
    severities.map((severity) => ({
      severity,
      header: 'A message of the kind %b%' + severity + '%eob%',
      text: 'With a second line that says %danger%what to do%eodanger% about it.',
      actions: [{ actionText: 'Do it', action: (notice) => this.drop(notice) }],
    })),
  );

  protected drop(notice: NotificationModel): void {
    // Compares by identity, so it needs the very object from the list; an equal copy would remove
    // nothing. Dropping the warn notice leaves success, error and info. The filter returns a new
    // array, which is how the signal sees a change.
    this.notices.update((notices) => notices.filter((each) => each !== notice));
  }

  protected show(severity: ToastData['severity']): void {
    // Only the warn toast is sticky. The text is the same for all four, so they differ in severity
    // and in how they stay.
    this.toasts.showMessage({
      payload: {
        severity,
        summary: 'Order placed',
        detail: 'Buy 100 TSLA.nq at 251.40, no. 3004567',
        sticky: severity === 'warn',
      },
    });
  }
}
