/*
 * Splits a text into pieces and makes one of them a link whose address is requested only on a tap.
 * The request runs through CodeCheck, which ignores further taps while one is under way and puts a
 * failure into the notice below the text.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { BrowserService } from '@shell/browser.service';
import { MemberAreaUrlBuilderService } from '@shell/member-area/member-area-url-builder.service';
import { NotificationComponent } from '@ui/status/notification.component';
import { CodeCheck } from '../code-check';

/** A text whose second piece leads to the security page of the member area. */
@Component({
  selector: 'kx-security-link-text',
  imports: [NotificationComponent],
  template: `
    <p>
      @for (piece of pieces(); track $index) {
        @if ($index === 1) {
          <a class="font-semibold underline" href="" [textContent]="piece" (click)="open($event)"></a>
        } @else {
          <span [textContent]="piece"></span>
        }
      }
    </p>
    @if (request.notice(); as notice) {
      <kx-notification class="mt-2" role="alert" [notification]="notice" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SecurityLinkTextComponent {
  /** A translation key. */
  readonly text = input.required<string>();

  private readonly memberArea = inject(MemberAreaUrlBuilderService);
  private readonly browser = inject(BrowserService);
  protected readonly request = new CodeCheck();
  /**
   * The template knows the link by its position: of three pieces the one at index 1 is the link,
   * and a single piece gives plain text.
   */
  protected readonly pieces = computed(() => this.memberArea.parseUrlLabel(this.text()));

  protected open(tap: Event): void {
    // The empty href would otherwise make the browser load the current address again.
    tap.preventDefault();
    this.request.notice.set(undefined);
    this.request.run(this.memberArea.generatePersonalSecurityUrl(), (address) => {
      this.browser.openURL(address);
      // False ends the processing, so the link can be tapped again.
      return false;
    });
  }
}
