/*
 * Picks one of four views for a list from its inputs. An error wins over everything, even over
 * rows that are there; missing rows mean loading, and a length or size of zero means empty. The
 * projected template is rendered only when none of these apply.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, TemplateRef, contentChild, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EmptyComponent } from '../status/empty.component';
import { ErrorComponent, type ErrorModel } from '../status/error.component';
import { LoaderComponent } from '../status/loader.component';

/** What a list shows at any time: that it failed, that it loads, that it is empty, or the template with its rows. */
@Component({
  selector: 'kx-list-state',
  imports: [EmptyComponent, ErrorComponent, LoaderComponent, NgTemplateOutlet, TranslatePipe],
  template: `
    @if (error()) {
      <kx-error class="m-auto" [model]="errorModel()" />
    } @else if (!rows()) {
      <kx-loader class="m-auto" />
    } @else if (isEmpty()) {
      <kx-empty
        class="m-auto"
        [icon]="emptyIcon()"
        [secondaryText]="emptySecondaryText() && (emptySecondaryText() | translate)"
        [text]="emptyText() | translate"
      />
    } @else {
      <ng-container [ngTemplateOutlet]="content()" />
    }
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListStateComponent {
  /** Nothing while they load. */
  readonly rows = input.required<
    { readonly length: number } | { readonly size: number } | null | undefined
  >();
  /**
   * Tested for truth alone, so an empty string or 0 counts as no error.
   */
  readonly error = input<unknown>();
  readonly errorModel = input<ErrorModel>();
  readonly emptyIcon = input<string>();
  /** Translation keys. */
  readonly emptyText = input('utils.no-data');
  /**
   * Left empty, it is handed on as it is, without a translation.
   */
  readonly emptySecondaryText = input('');

  protected readonly content = contentChild.required(TemplateRef);

  protected isEmpty(): boolean {
    const rows = this.rows();
    // Maps and sets have a size, arrays a length: an empty array gives true, a set of two gives
    // false. The check for null comes first because "in" throws on it.
    return !!rows && ('size' in rows ? rows.size : rows.length) === 0;
  }
}
