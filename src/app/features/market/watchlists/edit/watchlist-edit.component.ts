/*
 * Edits the current watchlist straight in the store: there is no draft and no save step. Drags and
 * arrow keys both end in move(), removals in removeRow(), and both pass through apply(), which
 * dispatches the change and then the action that applies it. The rows come back through the
 * `current` signal. An effect remembers the first list seen and closes the screen when another
 * takes its place.
 */
import {
  CDK_DRAG_CONFIG,
  CdkDrag,
  type CdkDragDrop,
  CdkDragHandle,
  CdkDropList,
} from '@angular/cdk/drag-drop';
import {
  ChangeDetectionStrategy,
  Component,
  Injector,
  afterNextRender,
  effect,
  inject,
  untracked,
} from '@angular/core';
import { type Action, Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import type { InstrumentFeed } from '@core/state/state';
import { COMMON_ICONS } from '@core/tokens';
import { applyWatchlistChanges, moveWatchlistRow, removeWatchlistRow } from '@store/watchlists/actions';
import { idOf } from '@store/watchlists/lists';
import { watchlistDisplayName } from '@store/watchlists/model';
import { selectCurrentWatchlistRichRows } from '@store/watchlists/selectors';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { HeaderComponent } from '@ui/header/header.component';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { injectClose } from '@ui/modal/own-modal';
import { InViewportDirective } from '@ui/scroll/in-viewport.directive';
import { RemoveButtonComponent } from '../remove-button.component';

/** Reorders and removes the rows of the current list. Each change is sent at once. */
@Component({
  selector: 'kx-watchlist-edit',
  imports: [
    BackButtonComponent,
    CdkDrag,
    CdkDragHandle,
    CdkDropList,
    HeaderComponent,
    InViewportDirective,
    InstrumentInfoComponent,
    IonIcon,
    ListStateComponent,
    RemoveButtonComponent,
    TranslatePipe,
  ],
  templateUrl: './watchlist-edit.component.html',
  styles: `
    .cdk-drag-preview {
      box-shadow: var(--shadow-float);
    }
    .cdk-drag-placeholder {
      visibility: hidden;
    }
    .cdk-drag-animating,
    .cdk-drop-list-dragging li {
      transition: transform 0.2s var(--ease-out);
    }
  `,
  host: { class: 'ion-page bg-surface' },
  providers: [
    {
      provide: CDK_DRAG_CONFIG,
      useValue: { dragStartThreshold: 5, pointerDirectionChangeThreshold: 5, zIndex: 30000 },
    },
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WatchlistEditComponent {
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly nameOf = watchlistDisplayName;
  private readonly store = inject(Store);
  protected readonly back = injectClose();
  /**
   * Kept because step() runs in an event handler, outside any injection context, where
   * afterNextRender needs an injector.
   */
  private readonly injector = inject(Injector);

  protected readonly current = this.store.selectSignal(selectCurrentWatchlistRichRows);
  /**
   * Id of the list this screen was opened for; empty until the first one arrives.
   */
  private edited = '';

  constructor() {
    // one that was removed on another device gives way to a list that nobody has asked to edit
    effect(() => {
      const id = idOf(this.current()?.list);
      // Takes the first non-empty id and never changes after that. With ids '', 'a', 'b' it
      // becomes 'a' on the second run, and the third run closes the screen. An empty id in between
      // closes nothing.
      this.edited ||= id;
      // Untracked, so that signals read while closing don't become dependencies of this effect.
      if (id && id !== this.edited) untracked(() => this.back());
    });
  }

  protected listDrop({ previousIndex, currentIndex }: CdkDragDrop<unknown>): void {
    this.move(previousIndex, currentIndex);
  }

  /** By the arrow keys. An element that is moved loses the focus. */
  protected step(event: Event, handle: HTMLElement, from: number, to: number): void {
    // Keeps the arrow key from scrolling the page as well.
    event.preventDefault();
    this.move(from, to);
    // The focus can be given back only once the row stands in its new place in the DOM; done right
    // away, it would be lost again with the move.
    afterNextRender(() => handle.focus(), { injector: this.injector });
  }

  /**
   * Sends both the position and the instrument, with the id of the list that is current at the
   * tap.
   */
  protected removeRow(wlRowIndex: number, symbolFeed: InstrumentFeed): void {
    this.apply(removeWatchlistRow({ wlId: idOf(this.current()?.list), symbolFeed, wlRowIndex }));
  }

  /**
   * Drops moves that lead nowhere: a row let go where it was, or a step past either end. With
   * three rows, targets -1 and 3 find no row and nothing is sent. `from` isn't checked, so callers
   * must pass an existing row.
   */
  private move(from: number, to: number): void {
    if (from !== to && this.current()?.richRows[to]) this.apply(moveWatchlistRow({ from, to, isEdit: true }));
  }

  /**
   * The order counts: the change has to be dispatched before the action that applies it.
   */
  private apply(change: Action): void {
    this.store.dispatch(change);
    this.store.dispatch(applyWatchlistChanges());
  }
}
