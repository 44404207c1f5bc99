import { ChangeDetectionStrategy, Component, effect, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RouterOutlet } from '@angular/router';
import { map, timer } from 'rxjs';
import { LateEffects } from '@store/late-effects';
import { LogsModalService } from '@ui/log-viewer/logs-modal.service';
import { LoaderComponent } from '@ui/status/loader.component';

/** Milliseconds. */
const PATIENCE = 400;

/** The place of all screens. The first one may have to wait until somebody is logged in. */
@Component({
  selector: 'kx-main',
  imports: [LoaderComponent, RouterOutlet],
  // by this id the kit finds what a dialog hides from screen readers
  template: `
    <div class="contents" id="ion-view-container-root">
      <router-outlet (activate)="enter()" />
      @if (isLate() && isEmpty()) {
        <kx-loader class="m-auto" />
      }
    </div>
  `,
  host: { class: 'flex size-full' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MainComponent {
  protected readonly isEmpty = signal(true);
  /** Most starts are over before anybody would read a sign of waiting. */
  protected readonly isLate = toSignal(timer(PATIENCE).pipe(map(() => true)));
  private readonly effects = inject(LateEffects);
  private readonly logs = inject(LogsModalService);

  constructor() {
    // a guard may be waiting for what only the effects load, and a page out of sight draws nothing
    effect(() => {
      if (this.isLate()) void this.effects.start();
    });
  }

  protected enter(): void {
    this.isEmpty.set(false);
    // once the screen has been drawn
    requestAnimationFrame(() =>
      setTimeout(() => void this.effects.start().then(() => this.logs.fetchViewer())),
    );
  }
}
