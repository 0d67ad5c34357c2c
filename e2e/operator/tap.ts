import type { Locator, Page } from 'playwright-core';

/** The register takes a tap that comes sooner, where another button lay, for the second half of a double tap. */
const LOOKING_MS = 520;

type Box = NonNullable<Awaited<ReturnType<Locator['boundingBox']>>>;
const lastTaps = new WeakMap<Page, { readonly box: Box; readonly time: number }>();

/** Somebody who taps where they have just tapped something else looks first. */
async function look(page: Page, box: Box): Promise<void> {
  const last = lastTaps.get(page);
  const reaches = (one: Box, other: Box) =>
    one.x < other.x + other.width + 20 && one.y < other.y + other.height + 20;
  const isSame = JSON.stringify(last?.box) === JSON.stringify(box);
  if (last && !isSame && reaches(last.box, box) && reaches(box, last.box))
    await page.waitForTimeout(Math.max(0, last.time + LOOKING_MS - Date.now()));
}

/** Taps buttons one after the other, each as soon as it can be. What stands behind a name may be left out. */
export async function tap(where: Page | Locator, ...names: string[]): Promise<void> {
  const page = 'page' in where ? where.page() : where;
  for (const name of names) {
    const plain = name.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
    const button = where.getByRole('button', { name: new RegExp(`^${plain}(?= |$)`, 'i') }).first();
    const box = await button.boundingBox();
    if (box) await look(page, box);
    await button.click();
    if (box) lastTaps.set(page, { box, time: Date.now() });
  }
}
