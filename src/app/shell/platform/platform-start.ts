import { Injectable, inject } from '@angular/core';
import { PHONE } from '@core/phone';
import { DeepLinksService } from '../phone/deep-links.service';
import { ReadyVersion } from '../updates/ready-version';
import { lateService } from './late-service';

/** Starts what only a phone has, or only a browser. Of all that, two listeners alone can't wait for the first screen. */
@Injectable({ providedIn: 'root' })
export class PlatformStart {
  constructor() {
    const { isNative } = inject(PHONE);
    if (isNative) inject(DeepLinksService).setupDeepLinks();
    else inject(ReadyVersion);

    const platform = lateService<{ start(): void }>(async () =>
      isNative ? (await import('./phone-start')).PhoneStart : (await import('./web-start')).WebStart,
    );
    void platform.use((services) => services.start());
  }
}
