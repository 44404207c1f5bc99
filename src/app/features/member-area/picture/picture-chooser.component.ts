/*
 * Turns a tap on the avatar into a stored picture. On a phone the permissions service names a
 * source and the photo library takes the picture; in a browser a click on the hidden file input
 * leads to `importFile`, which checks and shrinks the file. Both ways end in `keep`, which stores
 * the picture under the user's id.
 */
import { ChangeDetectionStrategy, Component, type ElementRef, inject, input, viewChild } from '@angular/core';
import { PHONE } from '@core/phone';
import { COMMON_ICONS, PHOTO_LIBRARY } from '@core/tokens';
import { injectAttempt } from '@shell/platform/attempt';
import { ModalService } from '@ui/modal/modal.service';
import { ProfilePictureService } from '@ui/profile-picture/profile-picture.service';
import { MAX_FILE_BYTES, pictureOf, validateFileExtension } from './picture-file';
import { ProfilePicturePermissionsService } from './profile-picture-permissions.service';

const FAILURE = 'Picture:';

/** Gets a new profile picture from the camera, the library or a file. It shows nothing itself. */
@Component({
  selector: 'kx-picture-chooser',
  template: `<input
    #file
    accept="image/jpeg,image/jpg,image/png"
    capture="user"
    type="file"
    (change)="importFile(file.files?.[0])"
  />`,
  host: { class: 'hidden' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureChooserComponent {
  /** The id of the user's record, under which the picture is looked for at every login. */
  readonly userId = input.required<string>();

  private readonly pictures = inject(ProfilePictureService);
  private readonly library = inject(PHOTO_LIBRARY);
  private readonly permissions = inject(ProfilePicturePermissionsService);
  private readonly modals = inject(ModalService);
  private readonly isNative = inject(PHONE).isNative;
  private readonly oops = inject(COMMON_ICONS).oops;
  private readonly attempt = injectAttempt();
  private readonly fileInput = viewChild.required<ElementRef<HTMLInputElement>>('file');
  /**
   * Keeps a second tap from opening the camera while the first request is still under way.
   */
  private isTaking = false;

  changeAvatar(): void {
    if (this.isNative) return void this.takePhoto(this.userId());
    const { nativeElement } = this.fileInput();
    // the same file can be chosen again
    nativeElement.value = '';
    // Opens the browser's file dialog; the choice comes back through the input's `change` event.
    nativeElement.click();
  }

  protected async importFile(file: File | undefined): Promise<void> {
    if (!file) return;
    // The limit itself still passes: 2,097,152 bytes are accepted, one more is refused. This comes
    // first, so a huge file is never read into memory.
    if (file.size > MAX_FILE_BYTES) return this.warn('utils.avatar-size-warning');
    // Read before the waiting starts, so the picture goes to the user for whom it was chosen even
    // if the input changes meanwhile.
    const userId = this.userId();
    // A wrong type stops here without decoding. That and a file that gives no picture end in the
    // same warning.
    const picture = validateFileExtension(file) && (await this.attempt(FAILURE, () => pictureOf(file)));
    if (picture) await this.keep(userId, picture);
    else this.warn('utils.avatar-extension-warning');
  }

  private async takePhoto(userId: string): Promise<void> {
    if (this.isTaking) return;
    this.isTaking = true;
    // a camera that is left without a picture fails too
    const picture = await this.attempt(FAILURE, async () => {
      // No source means that both permissions are denied; the service has already told the client,
      // so this ends without a warning.
      const source = await this.permissions.checkAvailableDevices();
      return source && this.library.takePhoto(source);
    });
    // Released before the picture is stored: only the taking is exclusive, not the saving.
    this.isTaking = false;
    if (picture) await this.keep(userId, picture);
  }

  /**
   * Resolves even when storing fails, because the failure turns into a warning here; callers need
   * no `catch`.
   */
  private keep(userId: string, picture: string): Promise<void> {
    return this.pictures.setAvatar(userId, picture).catch(() => this.warn('utils.avatar-storage-warning'));
  }

  private warn(descriptionText: string): void {
    this.modals.showInfoModal({ props: { info: { iconSrc: this.oops, descriptionText } } }).subscribe();
  }
}
