import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  booleanAttribute,
  input,
  output,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { HeaderComponent } from '../header/header.component';
import { LoggerPopDirective } from '../log-viewer/logger-pop.directive';
import { ScrollDirective } from '../scroll/scroll.directive';

/**
 * The frame of a screen, or of a dialog that fills it: the way `back` and the `corner` across from it,
 * one column that scrolls, and the `actions` that stay under it.
 */
@Component({
  selector: 'kx-page',
  imports: [HeaderComponent, LoggerPopDirective, ScrollDirective, TranslatePipe],
  template: `
    <kx-header kxLoggerPop class="border-b" [class]="plain() ? 'border-transparent' : 'border-line'">
      <div class="flex items-center justify-between gap-2 overflow-x-clip">
        <div class="min-w-0"><ng-content select="[back]" /></div>
        <ng-content select="[corner]" />
      </div>
    </kx-header>
    <main
      #scroll
      kxScroll
      kxScrollVirtual
      class="flex min-h-0 flex-1 scroll-pb-24 flex-col short:scroll-pb-0 overflow-x-hidden overflow-y-auto"
      [kxScrollEnabled]="reportsScroll()"
      (scrollOffset)="scrollOffset.emit($event)"
    >
      <div class="kx-column flex flex-1 flex-col gap-4 p-4 pb-[max(1rem,var(--ion-safe-area-bottom,0px))]">
        @if (heading(); as key) {
          <h1 class="text-2xl">{{ key | translate }}</h1>
        }
        @if (description(); as key) {
          <p class="-mt-2 text-medium">{{ key | translate }}</p>
        }
        <ng-content />
      </div>
    </main>
    <footer class="kx-action-bar empty:hidden"><ng-content select="[actions]" /></footer>
  `,
  host: { class: 'flex min-h-0 min-w-0 flex-1 flex-col', '[class]': "plain() ? 'bg-surface' : 'bg-ground'" },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageComponent {
  /** Translation keys. */
  readonly heading = input<string>();
  readonly description = input<string>();
  /** White throughout, for a screen that has no cards. */
  readonly plain = input(false, { transform: booleanAttribute });
  readonly reportsScroll = input(false, { transform: booleanAttribute });
  readonly scrollOffset = output<number>();
  /** What scrolls, for a list that draws only the rows in view. */
  readonly scroll = viewChild<ElementRef<HTMLElement>>('scroll');
}
