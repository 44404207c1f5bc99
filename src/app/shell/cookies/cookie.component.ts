/*
 * Draws the cookie notice with its two buttons. The text comes in two versions, chosen by hasLink,
 * and receives the address of the policy that belongs to the current host.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { STATIC_URLS } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { injectClose } from '@ui/modal/own-modal';
import { EscapePipe } from '@ui/text/markup.pipes';

/** Both buttons only close it: the choice is not recorded. */
@Component({
  selector: 'kx-cookie',
  imports: [EscapePipe, IonButton, TranslatePipe],
  template: `
    <div class="flex flex-col gap-2 overflow-auto p-6">
      <h2 class="text-xl">{{ 'cookies.title' | translate }}</h2>
      <p
        class="text-medium [&_a]:underline"
        [innerHTML]="(hasLink() ? 'cookies.desc' : 'cookies.desc_no_link') | translate: (policy | kxEscape)"
      ></p>
      <div class="mt-3 grid grid-cols-2 gap-3">
        <ion-button expand="block" fill="outline" (click)="hide()">
          {{ 'cookies.disallow' | translate }}
        </ion-button>
        <ion-button expand="block" (click)="hide()">{{ 'cookies.allow' | translate }}</ion-button>
      </div>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CookieComponent {
  /**
   * CookieNoticeService passes false for an Lk2 session, which selects the text
   * 'cookies.desc_no_link'.
   */
  readonly hasLink = input(true);
  protected readonly hide = injectClose();
  private readonly policies = inject(STATIC_URLS).cookieNtfJurisdiction;
  private readonly host = inject(WindowRef).NativeWindow.location.hostname;
  /**
   * The key 0 is the name under which the translated text refers to the address. A host without an
   * entry of its own gets DEFAULT. The template escapes the value before it is inserted, because
   * the finished text is rendered as HTML.
   */
  protected readonly policy = { 0: this.policies[this.host] ?? this.policies.DEFAULT };
}
