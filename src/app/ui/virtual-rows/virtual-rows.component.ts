import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  Directive,
  type ElementRef,
  TemplateRef,
  afterRenderEffect,
  computed,
  contentChild,
  effect,
  inject,
  input,
  output,
  viewChildren,
} from '@angular/core';
import { type VirtualItem, type Virtualizer, injectVirtualizer } from '@tanstack/angular-virtual';
import { debounceTime, fromEvent, map, merge, mergeMap, of, timer } from 'rxjs';
import { ListPlace } from './list-place';

/** The template of one row; bound to the items so that the row's variable has their type. */
@Directive({ selector: 'ng-template[kxVirtualRow]' })
export class VirtualRowDirective<Item> {
  readonly kxVirtualRow = input.required<readonly Item[]>();
  readonly template = inject<TemplateRef<{ $implicit: Item; index: number }>>(TemplateRef);

  static ngTemplateContextGuard<Item>(
    _directive: VirtualRowDirective<Item>,
    _context: unknown,
  ): _context is { $implicit: Item; index: number } {
    return true;
  }
}

/** Milliseconds after which a list counts as still. */
const STILL = 150;

/** A frame of a scroll doesn't wait for the rows that it brings: they are drawn right after it. */
function observeElementOffset(
  list: Virtualizer<HTMLElement, HTMLElement>,
  report: (offset: number, isScrolling: boolean) => void,
) {
  const { scrollElement } = list;
  if (!scrollElement) return;
  list.shouldAdjustScrollPositionOnItemSizeChange = (row) => movesView(row, list);
  const scrolls = fromEvent(scrollElement, 'scroll', { passive: true });
  const places = merge(
    // the app's own scroll events, which are not trusted, ask for the rows at once
    scrolls.pipe(
      mergeMap(({ isTrusted }) => (isTrusted ? timer(0) : of(0))),
      map(() => true),
    ),
    scrolls.pipe(
      debounceTime(STILL),
      map(() => false),
    ),
  ).subscribe((isScrolling) => report(scrollElement.scrollTop, isScrolling));
  return () => places.unsubscribe();
}

/**
 * What is in view stays there when a row above it gets another height. One that begins with the view is no such row,
 * also if it had no height at all.
 */
function movesView({ key, start, end }: VirtualItem, list: Virtualizer<HTMLElement, HTMLElement>): boolean {
  const top = list.scrollOffset ?? 0;
  const isFirstMeasure = !list.itemSizeCache.has(key);
  return start < top && (isFirstMeasure || (end <= top && list.scrollDirection !== 'backward'));
}

/** Draws only the rows in view, of whatever heights, inside an element that scrolls. */
@Component({
  selector: 'kx-virtual-rows',
  imports: [NgTemplateOutlet],
  template: `
    @for (row of virtualizer.getVirtualItems(); track row.key) {
      <div
        #row
        role="listitem"
        class="absolute inset-x-0"
        [attr.data-index]="row.index"
        [style.top.px]="row.start"
      >
        @if (items()[row.index]; as item) {
          <ng-container
            [ngTemplateOutlet]="rowTemplate().template"
            [ngTemplateOutletContext]="{ $implicit: item, index: row.index }"
          />
        }
      </div>
    }
  `,
  host: {
    role: 'list',
    class: 'relative block',
    '[style.height.px]': 'virtualizer.getTotalSize()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VirtualRowsComponent<Item> {
  readonly items = input.required<readonly Item[]>();
  readonly scrollElement = input.required<HTMLElement>();
  /** What a row is known by when the list changes. */
  readonly key = input<(item: Item) => string | number | undefined>(() => undefined);
  /** The height of a row that has not been drawn yet. */
  readonly estimatedHeight = input(48);
  /** Rows kept beyond the visible ones, on either side. */
  readonly overscan = input(10);
  /** The last row is about to come into view. */
  readonly endReached = output();

  protected readonly rowTemplate = contentChild.required<VirtualRowDirective<Item>>(VirtualRowDirective);
  private readonly drawn = viewChildren<ElementRef<HTMLElement>>('row');
  private readonly place = new ListPlace();

  protected readonly virtualizer = injectVirtualizer<HTMLElement, HTMLElement>(() => ({
    count: this.items().length,
    scrollElement: this.scrollElement(),
    estimateSize: () => this.estimatedHeight(),
    overscan: this.overscan(),
    getItemKey: (index) => this.key()(this.items()[index]!) || index,
    initialOffset: () => this.place.begin(),
    observeElementOffset,
  }));

  /** The number of rows once the last of them is drawn; 0 before. */
  private readonly lastDrawn = computed(() => {
    const count = this.items().length;
    return this.virtualizer.getVirtualItems().at(-1)?.index === count - 1 ? count : 0;
  });

  constructor() {
    this.place.follow(this.virtualizer, this.items);
    effect(() => this.lastDrawn() && this.endReached.emit());
    // a row is known by its place in the list, which it has only once it is drawn
    afterRenderEffect(() => {
      this.drawn().forEach((row) => this.virtualizer.measureElement(row.nativeElement));
      // it keeps those that are gone until it is told
      this.virtualizer.measureElement(null);
    });
  }
}
