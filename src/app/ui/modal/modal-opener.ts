import { DOCUMENT, Injectable, Injector, type Type, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Observable, from } from 'rxjs';
import type { ModalBehavior } from './modal-options';

export interface ModalRequest extends ModalBehavior {
  /** Loads the component when the modal is asked for. */
  load: () => Type<unknown> | Promise<Type<unknown>>;
  /** Its inputs. */
  props?: Record<string, unknown> | undefined;
  classes: readonly (string | undefined)[];
  /** Whether the result comes as soon as the modal starts to close, or once it has gone. */
  resultWhen: 'closing' | 'closed';
  /** Gets the modal as it opens, so that its opener can close it. */
  opened?: (modal: HTMLIonModalElement) => void;
  /** The app opens it by itself, wherever the client has gone meanwhile. What a tap asks for belongs to its screen. */
  isUnasked?: boolean;
}

/** The kit's dialogs are no part of the first load. */
export const loadKitModals = () => import('./kit-modals');

/** The one way in which dialogs open, whichever service offers them. */
@Injectable({ providedIn: 'root' })
export class ModalOpener {
  private readonly injector = inject(Injector);
  private readonly translations = inject(TranslateService);
  private readonly page = inject(DOCUMENT);

  /**
   * Each subscription opens a modal and gets what it was closed with: nothing when the client backed out, or had left
   * the screen before it was loaded. One that was given up by then doesn't open.
   */
  open<Result>(request: ModalRequest): Observable<Result | undefined> {
    return new Observable((subscriber) =>
      from(this.show<Result>(request, () => !subscriber.closed)).subscribe(subscriber),
    );
  }

  private async show<Result>(
    { load, props, classes, resultWhen, opened, isUnasked, ...behavior }: ModalRequest,
    isAwaited: () => boolean,
  ): Promise<Result | undefined> {
    const askedAt = this.page.location.pathname;
    const hasLeft = () => !isUnasked && this.page.location.pathname !== askedAt;
    const [{ KIT_MODALS }, component] = await Promise.all([loadKitModals(), load()]);
    if (!isAwaited() || hasLeft()) return undefined;
    const modal = await this.injector.get(KIT_MODALS).create({
      component,
      componentProps: props ?? {},
      cssClass: classes.flatMap((names) => names?.split(' ') ?? []).filter(Boolean),
      ...behavior,
    });
    modal.addEventListener('ionModalWillPresent', () => this.name(modal), { once: true });
    // while it is still hidden, a step back leaves the screen below it
    modal.addEventListener('ionModalDidPresent', () => hasLeft() && void modal.dismiss(), { once: true });
    opened?.(modal);
    void modal.present();
    const closing = resultWhen === 'closing' ? modal.onWillDismiss<Result>() : modal.onDidDismiss<Result>();
    return (await closing).data;
  }

  /** A screen reader calls a dialog by its heading. */
  private name(modal: HTMLIonModalElement): void {
    const heading = modal.querySelector('h1, h2')?.textContent.trim();
    const label: string = heading || this.translations.instant('utils.dialog');
    modal.shadowRoot?.querySelector('[role=dialog]')?.setAttribute('aria-label', label);
  }
}
