import { plainDrawing } from '../pictures/picture-at';

const PLACEHOLDER = `
  <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">
    <rect width="32" height="32" fill="#d0d4d9"/>
    <text x="50%" y="22" text-anchor="middle" font-family="sans-serif" font-size="16"
      fill="#fff" stroke="#55637a" stroke-width="2.5" stroke-linejoin="round" paint-order="stroke"/>
  </svg>`;

/** The picture of an instrument that has none: the first two characters of its name, outlined so that they can be read. */
export function instrumentLogoPlaceholder(name: string): Element {
  const drawing = plainDrawing(PLACEHOLDER)!;
  drawing.querySelector('text')!.textContent = name.slice(0, 2);
  return drawing;
}
