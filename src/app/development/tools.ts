import type { EnvironmentProviders } from '@angular/core';

/** None in what goes to clients; the development server has those of the file beside this one. */
export const developmentTools: EnvironmentProviders[] = [];
