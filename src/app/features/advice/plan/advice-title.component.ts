/*
 * Renders the heading that the welcome and finalize screens share, two translated lines centred in
 * capitals, with no inputs and no state.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

@Component({
  selector: 'kx-vexoadvising-title',
  imports: [TranslatePipe],
  template: `
    <h1 class="text-2xl font-bold text-primary">{{ 'more.menu.vexoadvising_menu' | translate }}</h1>
    <p class="text-sm font-bold">{{ 'vexoadv.title' | translate }}</p>
  `,
  host: { class: 'flex flex-col gap-1 py-4 text-center text-balance uppercase' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AdviceTitleComponent {}
