import { firstPictures } from './first-pictures';

/** What a plain drawing is made of. None of it runs, loads or styles anything. */
const PLAIN = new Set(
  (
    'svg g defs title desc path rect circle ellipse line polyline polygon text tspan ' +
    'linearGradient radialGradient stop clipPath mask animate animateTransform'
  ).split(' '),
);
/** Elements. A larger drawing is cheaper as an image. */
const MOST = 60;
const FILLING = { display: 'block', width: '100%', height: '100%' };

/**
 * The picture at an address, as an element that fills the one around it; null if there is none. A drawing becomes part
 * of the page: as an image each is a document of its own, which costs a slow phone more than a row of a list.
 */
export async function pictureAt(address: string): Promise<Element | null> {
  const text = firstPictures[address] ?? (await textAt(address));
  return text === null ? null : (plainDrawing(text) ?? (await imageAt(address)));
}

/** Puts a copy there, in place of the one before: the picture itself serves other places, too. */
export function drawIn(place: ShadowRoot, picture: Element | null | undefined): void {
  place.replaceChildren(...(picture ? [picture.cloneNode(true)] : []));
}

/** An SVG to be put into the page; null if it isn't one, or could do more there than be seen. */
export function plainDrawing(text: string): SVGElement | null {
  const root = new DOMParser().parseFromString(text, 'image/svg+xml').documentElement;
  const elements = [root, ...root.querySelectorAll('*')];
  if (!root.hasAttribute('viewBox') || elements.length > MOST || !elements.every(isHarmless)) return null;
  const drawing = document.importNode(root, true) as Element as SVGElement;
  Object.assign(drawing.style, FILLING);
  return drawing;
}

function isHarmless(element: Element): boolean {
  return (
    element instanceof SVGElement && PLAIN.has(element.localName) && [...element.attributes].every(isInert)
  );
}

/** Neither a handler nor a style, also by an animation, and no address outside the drawing. */
function isInert({ name, value }: Attr): boolean {
  const changed = name === 'attributeName' ? value : name;
  return name.startsWith('xmlns') || !(/^(on|style$)/i.test(changed) || /[:\\]|\/\//.test(value));
}

async function textAt(address: string): Promise<string | null> {
  try {
    const answer = await fetch(address);
    return answer.ok ? await answer.text() : null;
  } catch {
    return null;
  }
}

function imageAt(address: string): Promise<HTMLImageElement | null> {
  const image = Object.assign(new Image(), { src: address, alt: '' });
  Object.assign(image.style, FILLING);
  return image.decode().then(
    () => image,
    () => null,
  );
}
