/*
 * Puts the content of a settings screen into the common page frame and hands the page's scroll
 * offset on to the screen. Content marked `back` replaces the default back link, content marked
 * `corner` goes to the corner, and the rest becomes the body.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { PageComponent } from '@ui/page/page.component';

/** A page of the settings, with its way back. */
@Component({
  selector: 'kx-member-page',
  imports: [LocationBackComponent, PageComponent],
  template: `
    <kx-page reportsScroll [heading]="header()" (scrollOffset)="scrollOffset.emit($event)">
      <ng-container back
        ><ng-content select="[back]"><kx-location-back /></ng-content
      ></ng-container>
      <ng-container corner><ng-content select="[corner]" /></ng-container>
      <ng-content />
    </kx-page>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MemberPageComponent {
  /** A translation key. */
  readonly header = input<string>();
  readonly scrollOffset = output<number>();
}
