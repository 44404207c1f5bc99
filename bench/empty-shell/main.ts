import { ChangeDetectionStrategy, Component } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { RouterOutlet, provideRouter } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { IonButton } from '@ionic/angular/ion-button';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideEffects } from '@ngrx/effects';
import { provideStore } from '@ngrx/store';

// The frameworks of the app around one page with a button: what no start can do without.

@Component({
  selector: 'kx-empty-page',
  imports: [IonButton],
  template: `<ion-button class="m-auto">Start</ion-button>`,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class EmptyPage {}

@Component({
  selector: 'kx-root',
  imports: [IonApp, RouterOutlet],
  template: `<ion-app><router-outlet /></ion-app>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class EmptyShell {}

void bootstrapApplication(EmptyShell, {
  providers: [
    provideRouter([{ path: '**', component: EmptyPage }]),
    provideIonicAngular({ mode: 'md', rippleEffect: false }),
    provideStore({}),
    provideEffects(),
  ],
});
