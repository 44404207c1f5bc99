/*
 * Shows an options button with a popover for an editable account, and nothing for others. Both
 * rows of the menu end in the facade: renaming asks for the name in a dialog first, hiding and
 * showing go straight there. The component changes nothing in the account itself, so a new name or
 * label appears when the `account` input brings it. The popover finds its button by an id made of
 * the account's, such as `trigger-12` for account 12.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, input } from '@angular/core';
import { IonPopover } from '@ionic/angular/ion-popover';
import { filter } from 'rxjs';
import { COMMON_ICONS } from '@core/tokens';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { ModalListRowComponent } from '@ui/modal/modal-list-row.component';
import { defaultModalOptions } from '@ui/modal/modal-options';
import type { AccountListItem } from '../account-list';
import { AccountsFacadeService } from '../accounts-facade.service';
import { AccountModalService } from '../dialogs/account-modal.service';

/** The menu that renames and hides an account. */
@Component({
  selector: 'kx-account-actions',
  imports: [IconButtonComponent, IonPopover, ModalListRowComponent],
  template: `
    @if (account().editable) {
      @let trigger = 'trigger-' + account().id;
      <div [id]="trigger">
        <kx-icon-button color="medium" label="utils.options" [icon]="icons.more_opts" />
      </div>
      <ion-popover
        alignment="start"
        side="right"
        [arrow]="false"
        [dismissOnSelect]="true"
        [trigger]="trigger"
        (willPresent)="shown = $event.target"
      >
        <ng-template>
          <kx-modal-list-row [item]="renameRow" (click)="rename()" />
          <kx-modal-list-row [item]="visibilityRow()" (click)="toggleVisibility()" />
        </ng-template>
      </ion-popover>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountActionsComponent {
  readonly account = input.required<AccountListItem>();

  /**
   * Has to stand above `renameRow`, which reads it while the fields are being set up.
   */
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly renameRow = row('accounts.rename', this.icons.rename);
  protected readonly visibilityRow = computed(() =>
    this.account().hidden
      ? row('accounts.unhide', this.icons.eye_show)
      : row('accounts.hide', this.icons.eye_hide),
  );
  /**
   * Set each time the menu is about to show, and empty until then, hence the optional call on
   * destroy.
   */
  protected shown?: EventTarget | null;
  private readonly facade = inject(AccountsFacadeService);
  private readonly accountModalService = inject(AccountModalService);

  constructor() {
    // the kit moves an open menu to the top of the page, where it would outlive its screen
    inject(DestroyRef).onDestroy(() => void (this.shown as HTMLIonPopoverElement | undefined)?.dismiss());
  }

  /**
   * The id is taken before the dialog opens, so the name goes to the account the dialog was opened
   * for, even if the input changes meanwhile. A cancelled dialog or an empty name is dropped by
   * the filter.
   */
  protected rename(): void {
    const { id, name } = this.account();
    this.accountModalService
      .showAccountRenameModal({ ...defaultModalOptions, props: { accName: name } })
      .pipe(filter(Boolean))
      .subscribe((newName) => this.facade.updateAccountName(id, newName));
  }

  protected toggleVisibility(): void {
    this.facade.updateAccountVisibility(this.account().id, !this.account().hidden);
  }
}

/**
 * Stands below the class that uses it, which works because it is called only when a component is
 * created.
 */
const row = (label: string, src: string) => ({ text: { label }, icon: { src, color: 'medium' } });
