import { fileToDataUrl } from '@ui/files/file-to-data-url';

export const MAX_FILE_BYTES = 2_097_152;
/** Pixels, as the camera gives them. */
const MAX_SIDE = 512;
/** A picture is stored twice, as text, in a storage of a few megabytes that all clients of the device share. */
const MAX_STORED_BYTES = 200_000;

export const validateFileExtension = ({ type }: Pick<File, 'type'>) => /^image\/(jpe?g|png)$/.test(type);

/** The file as a data address that is small enough to keep. Rejects when it holds no picture. */
export async function pictureOf(file: Blob): Promise<string> {
  const image = new Image();
  image.src = await fileToDataUrl(file);
  await image.decode();
  const scale = Math.min(1, MAX_SIDE / Math.max(image.width, image.height));
  if (scale === 1 && file.size <= MAX_STORED_BYTES) return image.src;

  const [width = 1, height = 1] = [image.width, image.height].map((side) => Math.round(side * scale) || 1);
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const pen = canvas.getContext('2d')!;
  // what is clear would be black in a JPEG
  pen.fillStyle = 'white';
  pen.fillRect(0, 0, width, height);
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(image, 0, 0, width, height);
  return canvas.toDataURL('image/jpeg', 0.9);
}
