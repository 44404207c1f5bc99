/*
 * Stacks the section components on one scrolling page, each in a card under its own heading. The
 * template walks through a single list and creates every component through an outlet, without
 * passing inputs, so a section has to bring its own sample data. The sections are imported
 * statically and therefore load together with this page.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, type Type } from '@angular/core';
import { AccountsSection } from './accounts.section';
import { FieldsSection } from './fields.section';
import { FiguresSection } from './figures.section';
import { ListsSection } from './lists.section';
import { ModalsSection } from './modals.section';
import { SmallChartsSection } from './small-charts.section';
import { StatesSection } from './states.section';

/** Every component in its states, for the eye and for the browser tests. */
@Component({
  selector: 'kx-gallery',
  imports: [NgComponentOutlet],
  template: `
    <main class="min-h-0 flex-1 overflow-auto">
      <div class="mx-auto flex max-w-5xl flex-col gap-4 p-4">
        <h1 class="text-2xl">Gallery</h1>
        @for (section of sections; track section.name) {
          <section
            class="rounded-card bg-surface p-4 shadow-card"
            [attr.aria-labelledby]="'section-' + $index"
          >
            <h2 class="mb-3 text-lg" [id]="'section-' + $index">{{ section.name }}</h2>
            <ng-container [ngComponentOutlet]="section.component" />
          </section>
        }
      </div>
    </main>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GalleryPage {
  /**
   * The order here is the order on the page. A name is the heading and also the tracking key, so
   * it must be unique. The heading ids come from the position: the first card is labelled by
   * section-0, and moving an entry changes the ids after it.
   */
  protected readonly sections: { name: string; component: Type<unknown> }[] = [
    { name: 'Figures', component: FiguresSection },
    { name: 'Lists and frames', component: ListsSection },
    { name: 'Small charts', component: SmallChartsSection },
    { name: 'Fields', component: FieldsSection },
    { name: 'States', component: StatesSection },
    { name: 'Dialogs', component: ModalsSection },
    { name: 'Accounts', component: AccountsSection },
  ];
}
