/*
 * Renders the information page of the member area as a group of link rows, and hands a clicked
 * link to the settings service, which opens it. The links come from an observable read as a
 * signal, so the loader stands in their place until the first value arrives. The component
 * provides the service itself, so its instance lives and ends with this screen. The version line
 * doesn't wait for the links.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ANALYTICS } from '@core/tokens';
import { RowGroupComponent } from '@ui/lists/row-group.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { MemberAreaSettingsService } from '../member-area-settings.service';
import { MemberPageComponent } from '../member-page.component';
import { MenuRowComponent } from '../rows/menu-row.component';

/** The company's links and the app's version. */
@Component({
  selector: 'kx-info-settings',
  imports: [LoaderComponent, MemberPageComponent, MenuRowComponent, RowGroupComponent],
  template: `
    <kx-member-page header="more.menu.info_menu">
      @if (links(); as links) {
        <kx-row-group>
          @for (link of links; track link.key) {
            <kx-menu-row
              leadsTo="website"
              [label]="'more.info.' + link.key"
              (click)="settings.openLink(link)"
            />
          }
        </kx-row-group>
      } @else {
        <kx-loader class="m-auto" />
      }
      <p class="mt-auto text-right text-xs text-medium">{{ settings.appVersion }}</p>
    </kx-member-page>
  `,
  providers: [MemberAreaSettingsService],
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InfoSettingsComponent {
  protected readonly settings = inject(MemberAreaSettingsService);
  /**
   * Undefined until infoItems$ emits, which is what the template's else branch waits for. An empty
   * list is truthy, so it would show an empty group and no loader.
   */
  protected readonly links = toSignal(this.settings.infoItems$);

  constructor() {
    void inject(ANALYTICS).logScreenView('Main Menu Info');
  }
}
