import { Directive, type OnDestroy, type OnInit, inject } from '@angular/core';
import { App } from '@core/phone';
import { LOGGER } from '@core/tokens';

/** Base of a component that wants to know when the app goes to the background and comes back. */
@Directive()
export abstract class AppStateAwareBase implements OnInit, OnDestroy {
  protected readonly logger = inject(LOGGER);
  private listener?: ReturnType<typeof App.addListener>;
  private wasPaused = false;

  ngOnInit(): void {
    this.listener = App.addListener('appStateChange', ({ isActive }) => this.changeState(isActive));
  }

  ngOnDestroy(): void {
    this.onDestroy();
    void this.listener?.then((listener) => listener.remove());
  }

  protected onPause(): void {}
  /** Only after a pause: phones report the first start too. */
  protected onResume(): void {}
  protected onDestroy(): void {}

  private changeState(isActive: boolean): void {
    this.logger.warn(`App state changed. Is active? ${isActive}`);
    if (isActive) {
      this.logger.warn('App From Background - RESUME');
      if (this.wasPaused) this.onResume();
    } else {
      this.logger.warn('App To Background - PAUSE');
      this.onPause();
    }
    this.wasPaused = !isActive;
  }
}
