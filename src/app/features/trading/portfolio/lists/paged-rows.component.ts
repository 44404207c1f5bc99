import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  contentChild,
  effect,
  type ElementRef,
  input,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { ListEndDirective } from '@ui/scroll/list-end.directive';
import { scrollToTop } from '@ui/scroll/scroll-to-top';
import { ScrollDirective } from '@ui/scroll/scroll.directive';
import { LoaderComponent } from '@ui/status/loader.component';
import { VirtualRowDirective, VirtualRowsComponent } from '@ui/virtual-rows/virtual-rows.component';

/** A list that comes in pages. Its content is the template of a row, marked `kxVirtualRow`. */
@Component({
  selector: 'kx-paged-rows',
  imports: [
    IonButton,
    ListEndDirective,
    LoaderComponent,
    NgTemplateOutlet,
    ScrollDirective,
    TranslatePipe,
    VirtualRowDirective,
    VirtualRowsComponent,
  ],
  template: `
    <div #box kxScroll kxScrollVirtual class="min-h-0 flex-1 overflow-auto">
      <kx-virtual-rows
        [estimatedHeight]="64"
        [items]="items()"
        [key]="key()"
        [scrollElement]="box"
        (endReached)="fetchMore()"
      >
        <ng-template [kxVirtualRow]="items()" let-index="index" let-item>
          <ng-container
            [ngTemplateOutlet]="row().template"
            [ngTemplateOutletContext]="{ $implicit: item, index }"
          />
        </ng-template>
      </kx-virtual-rows>
      @if (!isComplete() && hasFailed()) {
        <div class="flex justify-center py-2">
          <ion-button fill="clear" (click)="fetchMore()">{{ 'utils.tryagain' | translate }}</ion-button>
        </div>
      }
      @if (isComplete() || hasFailed()) {
        <!-- keeps what stands last clear of the tabs -->
        <div [kxListEnd]="box"></div>
      } @else {
        <kx-loader class="mx-auto my-2 block size-16!" />
      }
    </div>
  `,
  host: { class: 'flex min-h-0 flex-1 animate-zoom-in flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PagedRowsComponent<Item> {
  readonly items = input.required<readonly Item[]>();
  readonly key = input.required<(item: Item) => string | undefined>();
  readonly isComplete = input.required<boolean>();
  /** The next page could not be had. */
  readonly hasFailed = input(false);
  /** In another order the list is read from its top. */
  readonly sortValue = input<number>();
  readonly more = output();

  protected readonly row = contentChild.required<VirtualRowDirective<Item>>(VirtualRowDirective);
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  /** How many rows there were when more were last asked for. */
  private askedAt?: number;

  constructor() {
    effect(() => this.sortValue() && scrollToTop(this.box().nativeElement));
    // a list that was loaded anew may be as long as before, and the page that it waited for is not coming
    effect(() => {
      const isAsBefore = this.items().length === this.askedAt;
      // a server that refuses would be asked without a pause
      if (isAsBefore && !untracked(this.hasFailed)) this.fetchMore();
    });
  }

  protected fetchMore(): void {
    this.askedAt = this.items().length;
    if (!this.isComplete()) this.more.emit();
  }
}
