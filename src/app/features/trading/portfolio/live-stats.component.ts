/*
 * Shows an account's figures, in one fixed set for a cash account and in an expandable one for the
 * others. A tap or a swipe writes `state`, which the parent shares through the model; `isExpanded`
 * follows it after a short pause, and `figures` then adds or drops those of the margin. `isSwiped`
 * links the two gestures, so that one swipe does not count as a click as well.
 */
import { ChangeDetectionStrategy, Component, computed, input, model } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { delay, of, switchMap } from 'rxjs';
import { MarginMethod } from '@sdk/trading/enums';
import type { AccountStatModel } from '@store/accounts/model';
import { SwipeDirection, SwipeDirective, type SwipeEnd } from '@ui/gestures/swipe.directive';
import { type Figure, FiguresComponent } from '../common/figures.component';

/** "up" is expanded and "down" collapsed; "initial" is collapsed with no change to come. */
export type BlockState = 'initial' | 'up' | 'down';

/** Of two gestures within this time only the later one shows. */
const SETTLE_MS = 150;

/**
 * The same stats under other names: here equity is labelled as the portfolio and margin as the
 * investments.
 */
const cashFigures = (stats: AccountStatModel): Figure[] => [
  { label: 'positions.stat.portfolio', value: stats.equity, leads: true },
  { label: 'positions.stat.investments', value: stats.marginDecimal },
  { label: 'positions.stat.avail-invest', value: stats.freeMargin },
];
const equityFigures = (stats: AccountStatModel): Figure[] => [
  { label: 'positions.stat.balance', value: stats.balance },
  { label: 'positions.stat.equity', value: stats.equity, leads: true },
  { label: 'positions.stat.unrealpl', value: stats.profit, isResult: true },
];
/**
 * The unit brings its own leading space, so the figure and the sign stand apart.
 */
const marginFigures = (stats: AccountStatModel): Figure[] => [
  { label: 'positions.stat.margin', value: stats.marginDecimal },
  { label: 'positions.stat.freemargin', value: stats.freeMargin },
  { label: 'positions.stat.marginlevel', value: stats.marginLevelPct, unit: ' %' },
];

/** The account's figures. Those of its margin come out on a tap or a swipe. */
@Component({
  selector: 'kx-live-stats',
  imports: [FiguresComponent, SwipeDirective, TranslatePipe],
  template: `
    @if (isCashAccount()) {
      <kx-figures class="min-h-19 content-center px-4 py-2" [figures]="figures()" />
    } @else {
      <div
        class="relative min-h-19 touch-none px-4 pt-3 pb-4 select-none"
        kxSwipe
        [class.stat-block_collapsed]="!isExpanded()"
        [kxSwipeDirection]="VERTICAL"
        (kxSwipeCompleted)="onSwipe($event)"
        (pointerdown)="isSwiped = false"
      >
        <kx-figures [figures]="figures()" />
        <button
          type="button"
          class="absolute inset-0 flex items-end justify-center pb-1.5 -outline-offset-2"
          [attr.aria-expanded]="isExpanded()"
          [attr.aria-label]="'positions.stat.more' | translate"
          (click)="statCollapseExpand($event)"
        >
          <span class="h-1 w-9 rounded-full bg-light"></span>
        </button>
      </div>
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiveStatsComponent {
  readonly stats = input.required<AccountStatModel>();
  /**
   * A model, so a gesture here reaches the parent, and the parent can collapse the block from
   * outside.
   */
  readonly state = model.required<BlockState>();

  protected readonly VERTICAL = SwipeDirection.VERTICAL;
  /**
   * A plain field, as nothing on screen depends on it. The template clears it at each pointerdown,
   * so a tap after a swipe counts again.
   */
  protected isSwiped = false;
  /**
   * switchMap drops a pending change when the next arrives: 'up' at 0 ms and 'down' at 100 ms
   * never expand the block, and false is emitted at 250 ms. 'initial' skips the delay and
   * collapses at once. The initial value is needed because toObservable emits only later, from an
   * effect.
   */
  protected readonly isExpanded = toSignal(
    toObservable(this.state).pipe(
      switchMap((state) => (state === 'initial' ? of(false) : of(state === 'up').pipe(delay(SETTLE_MS)))),
    ),
    { initialValue: false },
  );
  /**
   * When true, the template has neither swipe nor button, and `state` has no influence on the
   * figures.
   */
  protected readonly isCashAccount = computed(() => this.stats().marginMethod === MarginMethod.AMM_CASH);
  protected readonly figures = computed(() => {
    const stats = this.stats();
    if (this.isCashAccount()) return cashFigures(stats);
    return [...equityFigures(stats), ...(this.isExpanded() ? marginFigures(stats) : [])];
  });

  /**
   * `detail` counts the presses of a click and is 0 for one from the keyboard. That one therefore
   * toggles even if `isSwiped` is still set from before.
   */
  protected statCollapseExpand({ detail: presses }: MouseEvent): void {
    // a swipe with the mouse ends in a click
    if (this.isSwiped && presses) return;
    // 'initial' counts as collapsed, so the first press gives 'up'.
    this.state.update((state) => (state === 'up' ? 'down' : 'up'));
  }

  protected onSwipe({ endDirection }: SwipeEnd): void {
    this.isSwiped = true;
    // Swiping down pulls the margin figures out. Another direction collapses only what is
    // expanded, so 'initial' does not turn into 'down'.
    if (endDirection === 'down') this.state.set('up');
    else if (this.state() === 'up') this.state.set('down');
  }
}
