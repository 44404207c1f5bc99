/*
 * Checks which SVG texts `plainDrawing` turns into an element for the page and which it answers
 * with null. Each row names a case and gives its text and the expected outcome.
 */
import { plainDrawing } from './picture-at';

/**
 * Supplies the viewBox that `plainDrawing` demands, so that a row built with it is judged by its
 * content or attributes.
 */
const svg = (content: string, attributes = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9" ${attributes}>${content}</svg>`;

// The value of `attributeName` is checked like an attribute's own name: animating `opacity`
// passes, animating `onclick` doesn't. `url(#a)` passes because it has no colon, backslash or
// double slash.
it.each([
  ['a gradient of its own', svg('<linearGradient id="a"/><path fill="url(#a)" d="M0 0"/>'), true],
  ['no size to scale by', '<svg xmlns="http://www.w3.org/2000/svg"><path d="M0 0"/></svg>', false],
  ['a script', svg('<script>alert(1)</script>'), false],
  ['a handler', svg('<path d="M0 0" onclick="alert(1)"/>'), false],
  ['a handler at the top', svg('', 'onload="alert(1)"'), false],
  ['a link', svg('<a href="javascript:alert(1)"><path d="M0 0"/></a>'), false],
  [
    'markup of a page',
    svg('<foreignObject><body xmlns="http://www.w3.org/1999/xhtml"/></foreignObject>'),
    false,
  ],
  ['a movement', svg('<path d="M0 0"><animate attributeName="opacity" to="0"/></path>'), true],
  ['a moved handler', svg('<path d="M0 0"><animate attributeName="onclick" to="a()"/></path>'), false],
  [
    'a change of what is harmless',
    svg('<path d="M0 0"><set attributeName="onclick" to="alert(1)"/></path>'),
    false,
  ],
  ['a style that covers the screen', svg('', 'style="position:fixed;inset:0"'), false],
  ['an address elsewhere', svg('<path mask="url(//elsewhere/a.svg#b)" d="M0 0"/>'), false],
  ['another address, written oddly', svg('<path mask="\\75rl(http:elsewhere)" d="M0 0"/>'), false],
])('tells whether a drawing may stand in the page: %s', (_what, text, isPlain) => {
  expect(!!plainDrawing(text)).toBe(isPlain);
});
