import type { Page } from 'playwright-core';

/** Carries a table's guests to another table of the open floor plan. */
export async function carryTable(page: Page, from: string, to: string): Promise<void> {
  const plan = page.getByRole('dialog', { name: 'Plan de salle' });
  const middles = [from, to].map(async (table) => {
    const box = (await plan.getByRole('button', { name: table, exact: true }).boundingBox())!;
    return [box.x + box.width / 2, box.y + box.height / 2] as const;
  });
  const [start, end] = (await Promise.all(middles)) as [readonly [number, number], readonly [number, number]];
  await page.mouse.move(...start);
  // Sent in one go: on a busy machine the finger would rest on the table before it moves.
  await Promise.all([page.mouse.down(), page.mouse.move(...end, { steps: 4 })]);
  await page.mouse.up();
}
