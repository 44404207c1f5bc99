/*
 * Renders hub items as buttons under a heading, either in a scrolling line or as a grid of tiles.
 * Both forms inherit the icon set and the tap handler from one abstract class and differ in how
 * they receive their items. The processing directive on each button gets the handler and the item,
 * so these components hold no state and decide nothing about what a tap does or who may see an
 * item.
 */
import { ChangeDetectionStrategy, Component, Directive, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { CommonIcons } from '@core/common-icons';
import type { HubItem, HubSection } from '@store/hub/model';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { IonIcon } from '@ui/elements/ion-icon';

/**
 * The frame shared by both forms: a heading with the projected content below it. It expects text
 * that is already translated, so the callers apply the translate pipe.
 */
@Component({
  selector: 'kx-hub-section-base',
  template: `
    <h2 class="px-4 pb-2 text-sm text-medium">{{ headerText() }}</h2>
    <ng-content />
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HubSectionBaseComponent {
  readonly headerText = input.required<string>();
}

/**
 * Carries the Directive decorator because Angular needs one on a class whose inputs are inherited.
 */
@Directive()
abstract class HubItems {
  /**
   * Items name their icons by key, and the templates look the sources up here, so a new iconName
   * in the hub table needs an entry in this set.
   */
  readonly icons = input.required<CommonIcons>();
  /** What a tap on an item does. */
  readonly itemAction = input.required<(item: HubItem) => Promise<unknown>>();
}

/** Items in one line. */
@Component({
  selector: 'kx-hub-section-inline',
  imports: [HubSectionBaseComponent, IonIcon, ProcessingActionDirective, TranslatePipe],
  template: `
    <kx-hub-section-base [headerText]="headerTextKey() | translate">
      <div class="flex gap-2 overflow-x-auto px-4 [scrollbar-width:none]">
        @for (item of data(); track item.itemType) {
          <button
            type="button"
            class="flex h-touch shrink-0 items-center gap-2 rounded-full border border-line bg-surface px-4 text-sm font-medium -outline-offset-2 active:bg-pressed"
            [kxProcessingAction]="itemAction()"
            [kxProcessingData]="item"
          >
            <ion-icon aria-hidden="true" class="kx-icon" color="primary" [src]="icons()[item.iconName]" />
            {{ item.textKey | translate }}
          </button>
        }
      </div>
    </kx-hub-section-base>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HubSectionInlineComponent extends HubItems {
  /**
   * Heading and items come separately, because a list such as the recent items belongs to no
   * section of the table. Here the key is passed, not the translated text.
   */
  readonly headerTextKey = input.required<string>();
  /**
   * The buttons are tracked by itemType, so a type should occur once in a list. The same holds for
   * the tiles.
   */
  readonly data = input.required<readonly HubItem[]>();
}

/** Items as tiles. */
@Component({
  selector: 'kx-hub-section-flex',
  imports: [HubSectionBaseComponent, IonIcon, ProcessingActionDirective, TranslatePipe],
  template: `
    <kx-hub-section-base [headerText]="data().headerKey | translate">
      <div class="kx-card mx-4 grid grid-cols-[repeat(auto-fill,minmax(5.5rem,1fr))] p-1.5">
        @for (item of data().items; track item.itemType) {
          <button
            type="button"
            class="flex flex-col items-center gap-1.5 rounded-control px-0.5 py-2 -outline-offset-2 active:bg-pressed"
            [kxProcessingAction]="itemAction()"
            [kxProcessingData]="item"
          >
            <span class="relative flex size-12 items-center justify-center rounded-card bg-primary-wash">
              <ion-icon
                aria-hidden="true"
                class="kx-icon kx-icon-lg"
                color="primary"
                [src]="icons()[item.iconName]"
              />
              @if (item.isMarked && item.secondaryIconName) {
                <ion-icon
                  class="kx-icon absolute -top-1.5 -right-1.5 rounded-full bg-surface"
                  color="warning"
                  [attr.aria-label]="'hub.needs-attention' | translate"
                  [src]="icons()[item.secondaryIconName]"
                />
              }
            </span>
            <span class="line-clamp-2 max-w-full text-center text-xs font-medium wrap-break-word">
              {{ item.textKey | translate }}
            </span>
          </button>
        }
      </div>
    </kx-hub-section-base>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HubSectionFlexComponent extends HubItems {
  /**
   * A whole section with its heading key. A tile shows the warning badge only if its item is
   * marked and also names a secondary icon; the mark is set during filtering, the icon name comes
   * from the table.
   */
  readonly data = input.required<HubSection>();
}
