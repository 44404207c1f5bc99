/*
 * Drives LateScript with a loader that answers from a prepared list and a silent logger that is
 * spied on, to show that successful loads share one request while a failed one is logged and asked
 * again.
 */
import { EXPORTS_NAME, LateScript, LENT_NAME } from './late-script';
import { BrowserDebugger, Logger } from './log/logger';

/**
 * Ends in a line comment without a line break: were the return not put on a new line behind it, it
 * would be swallowed and load would give undefined.
 */
const SCRIPT = `var ${EXPORTS_NAME} = { page: ${LENT_NAME}['ground/page'].name }; // a last line without its end`;

function setUp(...answers: [number, string][]) {
  const logger = new BrowserDebugger();
  Logger.setLogger(logger);
  const asked: string[] = [];
  // push returns the new length, so the first request takes answer 0 and the second answer 1.
  const script = new LateScript('part.js', (name, answer) => answer(...answers[asked.push(name) - 1]), {
    'ground/page': { name: 'the host' },
  });
  return { script, asked, logged: vi.spyOn(logger, 'error') };
}

it('asks when it is first needed, and once for all who need it', async () => {
  const { script, asked } = setUp([200, SCRIPT]);
  expect(asked).toEqual([]);
  const [first, second] = await Promise.all([script.load(), script.load()]);
  expect(first).toEqual({ page: 'the host' });
  expect(second).toBe(first);
  expect(await script.load()).toBe(first);
  expect(asked).toEqual(['part.js']);
});

it.each([
  ['a refusal', 404, SCRIPT],
  ['a cut line', -1, ''],
  ['a start page', 200, '<!doctype html>'],
  ['an empty answer', 200, ''],
  ['a script that throws', 200, 'throw new Error()'],
])('logs %s and asks again under another address', async (_, code, text) => {
  const { script, asked, logged } = setUp([code, text], [200, SCRIPT]);
  expect(await script.load()).toBeNull();
  expect(logged).toHaveBeenCalledOnce();
  expect(await script.load()).toEqual({ page: 'the host' });
  expect(asked).toEqual(['part.js', 'part.js?r=1']);
});
