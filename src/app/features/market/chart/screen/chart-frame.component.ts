/*
 * Lays out the chart screen: a header with projected content and the chart options, then the
 * instrument's details and chart or a loader, and a button for a new position at the bottom. The
 * store's active feed drives the middle part through a signal. A feed is shown at once, while a
 * null only takes effect after LOADER_DELAY_MS, and switchMap drops that wait if the next feed
 * comes sooner. Until the first of these arrives the signal is undefined, which shows the loader
 * too.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { map, of, switchMap, timer } from 'rxjs';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';
import { LoaderComponent } from '@ui/status/loader.component';
import { ChartStoreService } from '../chart-store.service';
import { ChartComponent } from '../driver/chart.component';
import { LOADER_DELAY_MS } from '../engine/chart-api.service';
import { ChartInstrumentInfoComponent } from './chart-instrument-info.component';
import { ChartOptionsComponent } from './chart-options.component';

/** The active instrument's chart with all that belongs around it. The way back is its content. */
@Component({
  selector: 'kx-chart-frame',
  imports: [
    ChartComponent,
    ChartInstrumentInfoComponent,
    ChartOptionsComponent,
    HeaderComponent,
    IonButton,
    LoaderComponent,
    LoggerPopDirective,
    TranslatePipe,
  ],
  template: `
    <kx-header kxLoggerPop class="px-1!">
      <div class="flex items-center justify-between">
        <ng-content />
        <kx-chart-options />
      </div>
    </kx-header>
    @if (shown(); as instrumentFeed) {
      <kx-chart-instrument-info [instrumentFeed]="instrumentFeed" [viewOnly]="viewOnly()" />
      <kx-chart class="min-h-0 flex-1" [InstrumentFeed]="instrumentFeed" />
    } @else {
      <kx-loader class="m-auto" />
    }
    <div class="kx-action-bar">
      <ion-button expand="block" (click)="newPosition.emit()">
        {{ 'chart.misc.new-position' | translate }}
      </ion-button>
    </div>
  `,
  host: { class: 'flex min-h-0 min-w-0 flex-1 flex-col bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartFrameComponent {
  /**
   * Reaches only the instrument details. The options in the header and the button for a new
   * position stay as they are.
   */
  readonly viewOnly = input(false);
  /**
   * Carries no value and does nothing by itself: the page answers it by opening an order ticket,
   * the modal by sending NEWORDER.
   */
  readonly newPosition = output();
  /** Stays for a moment while another instrument is loaded: most are there before a loader could be seen. */
  protected readonly shown = toSignal(
    inject(ChartStoreService).activeInstrumentFeed$.pipe(
      switchMap((pair) => (pair ? of(pair) : timer(LOADER_DELAY_MS).pipe(map(() => null)))),
    ),
  );
}
