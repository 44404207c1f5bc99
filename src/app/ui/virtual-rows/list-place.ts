import {
  DOCUMENT,
  DestroyRef,
  Injectable,
  afterRenderEffect,
  computed,
  inject,
  untracked,
} from '@angular/core';
import { Router } from '@angular/router';
import { WAY_BACK } from '@core/app-routes';
import { pathOf } from '@core/path-of';
import { injectOwnModal } from '../modal/own-modal';

/** How far the client had come in the lists of the screens that he left. */
@Injectable({ providedIn: 'root' })
class ListPlaces {
  private readonly router = inject(Router);
  private readonly offsets = new Map<string, number>();

  /** The address of the screen in view, without its query. */
  get screen(): string {
    return pathOf(this.router.url);
  }

  /** 0 unless he goes back. Given once, since the next list of this screen is another one. */
  take(screen: string): number {
    const navigation = this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation();
    const goesBack = navigation?.trigger === 'popstate' || navigation?.extras.info === WAY_BACK;
    // a phone's way back leads to "watchlists" from what was opened as "watchlists/7"
    const isOfScreen = (address: string) => address === screen || address.startsWith(`${screen}/`);
    const left = [...this.offsets.keys()].findLast(isOfScreen) ?? screen;
    const offset = this.offsets.get(left);
    this.offsets.delete(left);
    return (goesBack && offset) || 0;
  }

  /** A list that goes while its screen stays is not missed. */
  keep(screen: string, offset: number): void {
    if (screen !== this.screen) this.offsets.set(screen, offset);
  }
}

interface ScrolledList {
  scrollOffset(): number | null;
  scrollElement(): Element | null;
}

/** Lets the client find his row when he comes back to the screen of a list. To be made where it can inject. */
export class ListPlace {
  private readonly places = inject(ListPlaces);
  private readonly screen = this.places.screen;
  private readonly ownModal = injectOwnModal();
  private readonly page = inject(DOCUMENT);
  private readonly life = inject(DestroyRef);
  /** Until he goes on by himself. */
  private wanted = 0;

  /** Pixels from the top. A dialog's list is no part of the screen. */
  begin(): number {
    this.wanted = this.ownModal() ? 0 : untracked(() => this.places.take(this.screen));
    if (this.wanted) this.releaseAtTouch();
    return this.wanted;
  }

  follow(list: ScrolledList, items: () => readonly unknown[]): void {
    const count = computed(() => items().length);
    afterRenderEffect(() => {
      // a list that comes in pages begins anew with the first, and grows as its end is reached
      if (count() && this.wanted) untracked(list.scrollElement)?.scrollTo(0, this.wanted);
    });
    this.life.onDestroy(() => {
      const offset = list.scrollOffset();
      if (offset !== null && !this.ownModal()) this.places.keep(this.screen, offset);
    });
  }

  private releaseAtTouch(): void {
    const listening = new AbortController();
    const release = () => {
      this.wanted = 0;
      listening.abort();
    };
    for (const sign of ['pointerdown', 'wheel', 'keydown']) {
      this.page.addEventListener(sign, release, { passive: true, signal: listening.signal });
    }
    this.life.onDestroy(release);
  }
}
