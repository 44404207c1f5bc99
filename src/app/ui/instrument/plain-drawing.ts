/** What a plain drawing is made of. None of it runs, loads or styles anything. */
const PLAIN = new Set(
  (
    'svg g defs title desc path rect circle ellipse line polyline polygon text tspan ' +
    'linearGradient radialGradient stop clipPath mask'
  ).split(' '),
);
/** Elements. A larger drawing is cheaper as an image. */
const MOST = 60;

/** An SVG to be put into the page; null if it isn't one, or could do more there than be seen. */
export function plainDrawing(text: string): SVGElement | null {
  const root = new DOMParser().parseFromString(text, 'image/svg+xml').documentElement;
  const elements = [root, ...root.querySelectorAll('*')];
  const isPlain = root.hasAttribute('viewBox') && elements.length <= MOST && elements.every(isHarmless);
  return isPlain ? (document.importNode(root, true) as Element as SVGElement) : null;
}

function isHarmless(element: Element): boolean {
  return (
    element instanceof SVGElement && PLAIN.has(element.localName) && [...element.attributes].every(isInert)
  );
}

/** Neither a handler nor a style, and no address outside the drawing. */
function isInert({ name, value }: Attr): boolean {
  return name.startsWith('xmlns') || !(/^(on|style$)/i.test(name) || /[:\\]|\/\//.test(value));
}
