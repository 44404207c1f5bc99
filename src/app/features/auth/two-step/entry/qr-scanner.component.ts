import { ChangeDetectionStrategy, Component, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ZXingScannerModule } from '@zxing/ngx-scanner';

/** What the camera sees, and the text of each QR code in it. */
@Component({
  selector: 'kx-qr-scanner',
  imports: [TranslatePipe, ZXingScannerModule],
  template: `
    @if (isBlind()) {
      <p class="p-4 text-center text-medium">{{ 'memberArea.totp.nocamera' | translate }}</p>
    } @else {
      <zxing-scanner
        class="size-full [&>video]:size-full!"
        previewFitMode="cover"
        (camerasNotFound)="isBlind.set(true)"
        (permissionResponse)="isBlind.set(!$event)"
        (scanSuccess)="decoded.emit($event)"
      />
    }
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QrScannerComponent {
  readonly decoded = output<string>();
  /** There is no camera, or the app may not use it. */
  protected readonly isBlind = signal(false);
}
