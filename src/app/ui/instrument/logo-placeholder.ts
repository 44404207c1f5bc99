const SIZE = 96;
let pen: CanvasRenderingContext2D | null | undefined;

/**
 * The picture of an instrument that has none: the first two characters of its name, outlined so that they can be read.
 * Not an SVG, which is a document of its own to the browser.
 */
export function instrumentLogoPlaceholder(name: string): string {
  pen ??= Object.assign(document.createElement('canvas'), { width: SIZE, height: SIZE }).getContext('2d', {
    willReadFrequently: true,
  });
  if (!pen) return '';
  const letters = name.slice(0, 2);
  const place = [SIZE / 2, 66] as const;
  pen.fillStyle = '#d0d4d9';
  pen.fillRect(0, 0, SIZE, SIZE);
  pen.font = `48px ${getComputedStyle(document.body).fontFamily}`;
  pen.textAlign = 'center';
  pen.lineJoin = 'round';
  pen.lineWidth = 7.5;
  pen.strokeStyle = '#55637a';
  pen.strokeText(letters, ...place);
  pen.fillStyle = '#fff';
  pen.fillText(letters, ...place);
  return pen.canvas.toDataURL();
}
