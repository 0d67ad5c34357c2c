import type { Page } from 'playwright-core';

/** Lets an operator of the sample restaurant in, the manager unless another one is named. */
export async function logIn(page: Page, operator = 'Rochat Claire', pin = '4711'): Promise<void> {
  await page.getByLabel(operator, { exact: true }).click();
  await page.keyboard.type(pin);
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Actions' }).first().waitFor();
}
