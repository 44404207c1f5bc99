import { Injectable, inject } from '@angular/core';
import { Camera, CameraResultType, CameraSource } from '@capacitor/camera';
import { PHONE } from '@core/phone';
import type { PhotoLibrary, PhotoPermission, PhotoPermissions } from '@core/tokens';

const sources = { camera: CameraSource.Camera, photos: CameraSource.Photos, prompt: CameraSource.Prompt };

@Injectable({ providedIn: 'root' })
export class CameraService implements PhotoLibrary {
  private readonly isNative = inject(PHONE).isNative;
  private elements?: Promise<void>;

  async takePhoto(source: keyof typeof sources): Promise<string> {
    if (!this.isNative) await (this.elements ??= defineCameraElements());
    const { format, base64String } = await Camera.getPhoto({
      quality: 100,
      width: 512,
      height: 512,
      saveToGallery: false,
      resultType: CameraResultType.Base64,
      source: sources[this.isNative ? source : 'camera'],
    });
    return `data:image/${format};base64,${base64String}`;
  }

  checkPermissions(): Promise<PhotoPermissions> {
    return Camera.checkPermissions();
  }

  /** A browser asks by itself, when the camera opens. */
  requestPermissions(permissions: PhotoPermission[]): Promise<PhotoPermissions> {
    return this.isNative ? Camera.requestPermissions({ permissions }) : this.checkPermissions();
  }
}

/** In a browser the plugin shows the camera in page elements of their own. */
async function defineCameraElements(): Promise<void> {
  const { defineCustomElements } = await import('@ionic/pwa-elements/loader');
  await defineCustomElements();
}
