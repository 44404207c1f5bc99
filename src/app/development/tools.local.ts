/*
 * Turns on the NgRx store devtools, keeping the last 250 actions.
 */
import type { EnvironmentProviders } from '@angular/core';
import { provideStoreDevtools } from '@ngrx/store-devtools';

export const developmentTools: EnvironmentProviders[] = [provideStoreDevtools({ maxAge: 250 })];
