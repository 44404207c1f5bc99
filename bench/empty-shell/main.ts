/*
 * Starts an Angular application that shows the same static page at whatever address it is opened.
 * Bootstrapping creates the shell, whose outlet receives the page from the router, and the
 * providers supply the services that the page and the frameworks inject. The store begins without
 * reducers and no effects are registered.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideEffects } from '@ngrx/effects';
import { provideStore } from '@ngrx/store';
import { TranslatePipe, provideTranslateService } from '@ngx-translate/core';

// The frameworks of the app around one page with a title and a button, as such an app begins.

@Component({
  selector: 'kx-empty-page',
  imports: [IonButton, IonContent, IonHeader, IonTitle, IonToolbar, TranslatePipe],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-title>{{ 'Orvexa' | translate }}</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <ion-button>{{ 'Start' | translate }}</ion-button>
    </ion-content>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class EmptyPage {}

/**
 * The router puts the page inside `ion-router-outlet`, so the shell has no content of its own.
 */
@Component({
  selector: 'kx-root',
  imports: [IonApp, IonRouterOutlet],
  template: `<ion-app><ion-router-outlet /></ion-app>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class EmptyShell {}

// The path `**` matches any address, so no redirect or start route is needed. No translations are
// given, and the pipe then returns its key, which is why the button reads 'Start'.
// `provideEffects` relies on the store provided beside it.
void bootstrapApplication(EmptyShell, {
  providers: [
    provideHttpClient(),
    provideRouter([{ path: '**', component: EmptyPage }]),
    provideIonicAngular({ mode: 'md', rippleEffect: false }),
    provideStore({}),
    provideEffects(),
    provideTranslateService(),
  ],
});
