import { InjectionToken, inject } from '@angular/core';
import { initializeApp } from 'firebase/app';
import { APP_ENVIRONMENT } from '@core/tokens';

export const FIREBASE_APP = new InjectionToken('firebase-app', {
  factory: () => initializeApp(inject(APP_ENVIRONMENT).fbOptions, 'orvexa'),
});
