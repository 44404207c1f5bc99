import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { HeaderComponent } from '@ui/header/header.component';

/** Stands at the address of a screen that this build does not have. */
@Component({
  selector: 'kx-plain',
  imports: [HeaderComponent, TranslatePipe],
  template: `
    <kx-header [leftIcon]="back" />
    <main class="flex flex-1 flex-col items-center justify-center gap-2 p-6 text-center">
      <h1 class="text-lg">{{ 'components.plain.title' | translate }}</h1>
      <p class="text-medium">{{ address }}</p>
    </main>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlainPage {
  protected readonly address = inject(Router).url.replace(/\?.*/, '');
  private readonly location = inject(Location);
  protected readonly back = {
    path: inject(COMMON_ICONS).back,
    color: 'medium',
    action: () => this.location.back(),
  };
}
