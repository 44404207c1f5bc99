/*
 * Checks that the parsed scheme decides, so an https address further back in the text does not
 * count.
 */
import { isWebAddress } from './web-address';

it.each([
  ['https://news.example/a?b=c', true],
  ['HTTP://news.example', true],
  ['javascript:alert(1)//https://news.example', false],
  [' java\tscript:alert(1)', false],
  ['data:text/html,<b>', false],
  ['/home', false],
])('%s is a web address: %s', (text, expected) => expect(isWebAddress(text)).toBe(expected));
