import { expect, type Locator, type Page } from '@playwright/test';
import type { Point } from './hand';

/** The first point from the top of a column, or of one right of it, at which the chart has something to click. */
export function seriesAt(page: Page, column: number, top = 30): Promise<Point> {
  return page.locator('canvas').evaluate(
    (canvas, { column, top }): Point => {
      for (let clientX = column; clientX < column + 30; clientX++) {
        for (let clientY = top; clientY < innerHeight; clientY += 2) {
          canvas.dispatchEvent(new MouseEvent('mousemove', { clientX, clientY }));
          if (getComputedStyle(canvas).cursor === 'pointer') return [clientX, clientY + 1];
        }
      }
      throw new Error('Nothing is drawn there');
    },
    { column, top },
  );
}

export async function rightClick(page: Page, point: Point): Promise<void> {
  await page.mouse.click(...point, { button: 'right' });
}

export async function openDialog(page: Page, point: Point): Promise<Locator> {
  await rightClick(page, point);
  await expect(page.getByRole('dialog')).toBeVisible();
  return page.getByRole('dialog');
}

/** The control with this label on the tab that shows. */
export function control(page: Page, label: string): Locator {
  return page.getByLabel(label, { exact: true }).filter({ visible: true });
}

export async function centreOf(target: Locator): Promise<Point> {
  const { x, y, width, height } = (await target.boundingBox())!;
  return [x + width / 2, y + height / 2];
}
