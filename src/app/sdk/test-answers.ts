import type { Provider } from '@angular/core';
import { NEVER, type Observable } from 'rxjs';
import type { CommandNetwork } from '@core/network/command-network';

type Answers<Service> = Partial<
  Record<Exclude<keyof Service, 'network'>, (...argument: never[]) => Observable<unknown>>
>;

const silentNetwork: CommandNetwork = { commandRequest: () => NEVER, onNotification: () => NEVER };

/** A command service that answers as given. Its other commands get no answer, and its other notifications never come. */
export const provideAnswers = <Service extends object>(
  service: new (network: CommandNetwork) => Service,
  answers: Answers<Service>,
): Provider => ({
  provide: service,
  useValue: new Proxy(new service(silentNetwork), {
    get: (silent, name) => Reflect.get(name in answers ? answers : silent, name),
  }),
});
