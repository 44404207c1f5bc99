import { waitForDrawings } from '../e2e/chart-engine/drawn';
import { frameTime, play, touch, withChartPage, type OpenChart } from './chart-page';
import type { BenchOptions } from './measure';

const DRAWINGS = 50;
/** How many times as long a frame with them may take. */
const LIMIT = 3;
/** So little that all of them stay in view. */
const PAN = 'touch(i, 200 + 20 * Math.sin(i / 5))';

/** What drawings cost a chart that is panned, and one over which a mouse moves the crosshair. */
export async function run({ smoke }: BenchOptions): Promise<void> {
  await withChartPage(async (open) => {
    const rounds = { without: [] as number[], with: [] as number[] };
    for (let round = 0; round < (smoke ? 1 : 3); round++) {
      rounds.without.push(await pannedFrame(open, 0, smoke ? 10 : 240));
      rounds.with.push(await pannedFrame(open, DRAWINGS, smoke ? 10 : 240));
    }
    const [bare, drawn] = [Math.min(...rounds.without), Math.min(...rounds.with)];
    console.log(
      `  a panned frame: ${bare.toFixed(2)} ms, and ${drawn.toFixed(2)} ms with ${DRAWINGS} drawings`,
    );
    console.log(`  ${(drawn / bare).toFixed(1)} times as long, of ${LIMIT} allowed`);
    const redraws = await redrawsUnderCrosshair(open);
    console.log(`  drawn again while the crosshair moves: ${redraws} times`);
    if (redraws > 0 || (!smoke && drawn > LIMIT * bare)) throw new Error('Drawings slow the chart down');
  });
}

async function openWith(open: OpenChart, drawings: number, more = '') {
  const page = await open(`visible=100&volume=1&bars=1000&drawings=${drawings}&${more}`);
  if (drawings) await waitForDrawings(page);
  return page;
}

async function pannedFrame(open: OpenChart, drawings: number, frames: number): Promise<number> {
  const page = await openWith(open, drawings);
  await page.evaluate(touch);
  const time = await frameTime(page, PAN, frames);
  await page.close();
  return time;
}

/** The mouse jumps between the points of a column at which it is on nothing. */
async function redrawsUnderCrosshair(open: OpenChart): Promise<number> {
  const page = await openWith(open, DRAWINGS, 'mode=POINTER&mobile=0');
  const move = 'hover(freeRows[i % freeRows.length])';
  await page.evaluate(`{
    const canvas = document.querySelector('canvas');
    window.hover = (clientY) => canvas.dispatchEvent(new MouseEvent('mousemove', { clientX: 60, clientY }));
    window.freeRows = [...Array(500).keys()].filter((y) => (hover(y), getComputedStyle(canvas).cursor === 'crosshair'));
    if (freeRows.length < 2) throw new Error('There is no room between the drawings');
  }`);
  await play(page, move, 10);
  const before = await page.evaluate<number>('ellipses');
  await play(page, move, 100);
  return (await page.evaluate<number>('ellipses')) - before;
}
