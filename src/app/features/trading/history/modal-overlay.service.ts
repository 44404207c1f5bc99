import { Overlay, type OverlayRef } from '@angular/cdk/overlay';
import { ComponentPortal } from '@angular/cdk/portal';
import { type ComponentRef, inject, Injectable, InjectionToken, Injector, type Type } from '@angular/core';

export interface ModalOverlayData {
  /** Closes all overlays. */
  close(): void;
  /** Closes the one on top. */
  back(): void;
  data: unknown;
}

export const MODAL_OVERLAY_DATA = new InjectionToken<ModalOverlayData>('modal-overlay-data');

/** Lays components over the screen, one above the other. The history's screens are pages by now, and don't need it. */
@Injectable({ providedIn: 'root' })
export class ModalOverlayService {
  private readonly injector = inject(Injector);
  private readonly overlay = inject(Overlay);
  private readonly stack: OverlayRef[] = [];

  attach<Content>(component: Type<Content>, data?: unknown): ComponentRef<Content> {
    const overlay = this.overlay.create({
      panelClass: 'kx-modal-overlay',
      positionStrategy: this.overlay.position().global(),
    });
    this.stack.push(overlay);
    return overlay.attach(new ComponentPortal(component, null, this.createInjector(data)));
  }

  createInjector(data: unknown): Injector {
    const back = () => this.stack.pop()?.dispose();
    const close = () => {
      while (this.stack.length) back();
    };
    return Injector.create({
      parent: this.injector,
      providers: [{ provide: MODAL_OVERLAY_DATA, useValue: { close, back, data } }],
    });
  }
}
