/*
 * Checks that the invisible marks land exactly where a sample shows ‹ and ›; text without Arabic
 * letters, codes, tags and placeholders must come through unmarked.
 */
import { isolateLeftToRight } from './arabic';

it.each([
  'Sell 0.05 EURUSD',
  'الربح ‹−1,204.50 USD›.',
  '‹Orvexa› متاح، حساب ‹#1012› برافعة ‹1:100› (‹20%›)',
  'شراء ‹5 BRK-B.ny›، الأمر ‹042›. مرفوض',
  '%nl%بسعر %b%‹+1.5 USD›%eob%%eonl%',
  '%link%/chart/view/EURUSD%sep%افتح ‹EUR/USD›%eolink%',
  '<a href="https://a.example/1">شروط</a> ‹&quot;AT&amp;T&quot;›',
  'الشريحة {{index}}',
])('sets apart what reads from the left in %s', (marked) => {
  const isolated = isolateLeftToRight(marked.replace(/[‹›]/g, ''));
  expect(isolated.replaceAll('\u2066', '‹').replaceAll('\u2069', '›')).toBe(marked);
});
