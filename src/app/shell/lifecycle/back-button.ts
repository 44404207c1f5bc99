/*
 * Decides what one press of the phone's back button does, from the topmost thing on the screen
 * downwards. An overlay is dealt with first, then a layer that the page closes itself, then the
 * exit from the app at its start, and last the way back through the routes. The first step that
 * applies ends the press, so their order is part of the behaviour.
 */
import { Location } from '@angular/common';
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { type ActivatedRouteSnapshot, Router } from '@angular/router';
import { App } from '@core/phone';
import { AppRoutes, type BackRouteResolver, WAY_BACK, androidBackRouteResolver } from '@core/app-routes';
import { pathOf } from '@core/path-of';
import { injectStepBack } from '@ui/back/step-back';
import { MANDATORY_UPDATE_ID, closesOwnLayer, topModal } from '@ui/modal/top-modal';

/** Overlays that have to be answered. */
const priorityOverlays: readonly string[] = [MANDATORY_UPDATE_ID];
/** Where there is nothing to go back to. */
const starts: readonly string[] = ['', `/${AppRoutes.HOME}`];

/** The phone's own back button. */
@Injectable({ providedIn: 'root' })
export class BackButton {
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly page = inject(DOCUMENT);
  private readonly stepBack = injectStepBack();

  private listener?: ReturnType<typeof App.addListener>;

  listen(): void {
    this.listener = App.addListener('backButton', () => void this.press());
  }

  release(): void {
    // The listener is a promise, so it is removed once its registration is through; before
    // listen() there is nothing to do.
    void this.listener?.then((listener) => listener.remove());
  }

  async press(): Promise<void> {
    const overlay = topModal(this.page);
    // The press is swallowed: the overlay stays, and nothing beneath it reacts.
    if (overlay && priorityOverlays.includes(overlay.id)) return;
    const path = pathOf(this.location.path());
    // At the empty path the overlay is not dismissed here, and the press goes on to the steps
    // below.
    if (overlay && path !== '') return void (await overlay.dismiss());
    if (closesOwnLayer(this.page)) return;
    if (starts.includes(path)) await App.exitApp();
    else this.leave();
  }

  private leave(): void {
    const route = deepest(this.router.routerState.snapshot.root);
    // A route may name its own way back in its data. Without a resolver, or when it returns
    // nothing, stepBack takes over with the home route.
    const resolver = route.data[androidBackRouteResolver] as BackRouteResolver | undefined;
    const target = resolver?.(route);
    if (target) void this.router.navigateByUrl(target, { info: WAY_BACK });
    else this.stepBack(AppRoutes.HOME);
  }
}

/**
 * Follows the first child down to the innermost active route, whose data leave() reads.
 */
const deepest = (route: ActivatedRouteSnapshot): ActivatedRouteSnapshot =>
  route.firstChild ? deepest(route.firstChild) : route;
