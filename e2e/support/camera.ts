/*
 * Draws a QR code on a canvas and makes the page's media devices offer that canvas as their one
 * camera. The change lives in the current document, so a new load undoes it.
 */
import type { Page } from '@playwright/test';
import zxing from '@zxing/library';

/** From now on the page has a camera that looks at the QR code of this text. */
export function holdUp(page: Page, text: string) {
  // Size 0 gives the smallest matrix, one character for each cell, so 400 pixels hold 50 cells of
  // 8.
  const code = new zxing.QRCodeWriter().encode(text, zxing.BarcodeFormat.QR_CODE, 0, 0, new Map());
  const rows = code.toString('#', ' ').split('\n');
  return page.evaluate((rows) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 400, height: 400 });
    const pen = canvas.getContext('2d')!;
    // A captured canvas gives new frames only when it is painted, so it is drawn again and again.
    setInterval(() => {
      pen.fillStyle = 'white';
      pen.fillRect(0, 0, 400, 400);
      pen.fillStyle = 'black';
      rows.forEach((row, y) =>
        [...row].forEach((cell, x) => cell === '#' && pen.fillRect(x * 8, y * 8, 8, 8)),
      );
    }, 100);
    Object.assign(navigator.mediaDevices, {
      getUserMedia: async () => canvas.captureStream(),
      enumerateDevices: async () => [{ kind: 'videoinput', deviceId: 'back', label: 'back' }],
    });
  }, rows);
}
