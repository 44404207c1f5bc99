/*
 * Lays out a section's heading with two optional controls, over content that the parent projects.
 * The text button knows nothing of its purpose and only emits `sectionProceed`. The list chooser
 * does its work here: it reads the client's watchlists, lets him pick one and dispatches the
 * choice together with the section's index, which tells the store whose list is to change.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { Store } from '@ngrx/store';
import { filter, switchMap, tap } from 'rxjs';
import { selectOnce } from '@core/state/select-once';
import { COMMON_ICONS } from '@core/tokens';
import { setFavouriteWatchlist } from '@store/watchlists/actions';
import { selectUserWatchlists } from '@store/watchlists/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { ModalService } from '@ui/modal/modal.service';

/** A title with its action, over a row or a column of widgets. What is marked `intro` stands between them. */
@Component({
  selector: 'kx-common-section',
  imports: [IconButtonComponent, ProcessingActionDirective],
  template: `
    <div class="flex flex-wrap items-center pl-4">
      <div class="flex min-h-touch max-w-full flex-1 items-center">
        <h2 class="text-lg leading-tight wrap-break-word">{{ name() }}</h2>
        @if (showButton()) {
          <kx-icon-button
            color="medium"
            label="home.section.choose-list"
            [icon]="icons.settings"
            [kxProcessingAction]="openItemList"
          />
        }
      </div>
      @if (buttonName()) {
        <button
          type="button"
          class="ml-auto h-touch shrink-0 px-4 text-sm font-semibold text-primary -outline-offset-2"
          (click)="sectionProceed.emit()"
        >
          {{ buttonName() }}
        </button>
      }
    </div>
    <ng-content select="[intro]" />
    <div
      [class]="
        column()
          ? 'kx-card mx-4 divide-y divide-line overflow-hidden empty:hidden'
          : 'flex gap-2.5 overflow-x-auto px-4 pb-1 [scrollbar-width:none]'
      "
    >
      <ng-content />
    </div>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CommonSectionComponent {
  readonly name = input<string | null>();
  /** Among all sections, the banners too. */
  readonly index = input(0);
  /**
   * As a column the widgets form a card with dividing lines, which hides itself while it is empty.
   * As a row they scroll sideways without a visible scrollbar.
   */
  readonly column = input(false);
  /**
   * Without a text there is no button, and `sectionProceed` never fires.
   */
  readonly buttonName = input<string>();
  /** Lets the client choose which of his lists the section shows. */
  readonly showButton = input(false);
  readonly sectionProceed = output();

  protected readonly icons = inject(COMMON_ICONS);
  private readonly store = inject(Store);
  private readonly modals = inject(ModalService);

  /**
   * Handed to the directive as a function, so it is an arrow field that keeps `this`. The lists
   * are taken as they are at the tap, and with none of them no picker opens. A falsy answer from
   * the picker dispatches nothing, so the section keeps its list.
   */
  protected readonly openItemList = () =>
    this.store.pipe(
      selectOnce(selectUserWatchlists),
      filter((lists) => lists.length > 0),
      switchMap((lists) =>
        this.modals.pick(
          lists.map(([id, list]) => ({ id, value: list.id, text: { label: list.name ?? '' } })),
        ),
      ),
      tap((wlId) => wlId && this.store.dispatch(setFavouriteWatchlist({ wlId, sectionIndex: this.index() }))),
    );
}
