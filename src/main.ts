import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from './app/app.config';
import { AppComponent } from './app/app.component';

/** In `index.html`. */
declare const showStartFailure: () => void;

// the reason has been reported by then
bootstrapApplication(AppComponent, appConfig).catch(() => showStartFailure());
