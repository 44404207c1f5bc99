import { Injector, type ProviderToken, inject } from '@angular/core';
import { failureText } from '@core/errors/command-error';
import { LOGGER } from '@core/tokens';
import { LateEffects } from '@store/late-effects';

export interface LateService<Service> {
  /** The service if it is there by now. Whoever must not wait asks this way. */
  now(): Service | undefined;
  /** Does the work once the service is there, in the order of the calls; nothing without a service. */
  use<Result>(work: (service: Service) => Result | Promise<Result>): Promise<Result | undefined>;
}

/**
 * A service with its library, loaded once: when it is first needed, and never before the first screen. One that this
 * installation has no key for is never loaded. One that fails to load is done without until it is needed again.
 */
export function lateService<Service>(
  load: () => Promise<ProviderToken<Service>>,
  isOffered = true,
): LateService<Service> {
  const injector = inject(Injector);
  const logger = inject(LOGGER);
  const firstScreen = inject(LateEffects).started;
  let service: Service | undefined;
  let loading: Promise<void> | undefined;

  return {
    now: () => service,
    async use(work) {
      if (!isOffered) return undefined;
      await (loading ??= firstScreen
        .then(load)
        .then((token) => void (service = injector.get(token)))
        .catch((error: unknown) => {
          loading = undefined;
          logger.error(`A service could not be loaded: ${failureText(error)}`);
        }));
      return service && work(service);
    },
  };
}
