import type { Page } from 'playwright-core';
import { tap } from './tap';

/** Puts a dish into the cart: the screen and the folders where it lies, its name, and what the guest chooses with it. */
export async function order(page: Page, dish: string, ...options: string[]): Promise<void> {
  const [screen = '', ...way] = dish.split(' > ');
  const tab = page.getByRole('tab', { name: screen, exact: true });
  const back = page.getByRole('button', { name: 'Retour', exact: true });
  if ((await tab.getAttribute('aria-selected')) !== 'true') await tab.click();
  else while (await back.isVisible()) await back.click();
  await tap(page, ...way);
  if (options.length === 0) return;
  const questions = page.getByRole('dialog', { name: way.at(-1) });
  await tap(questions, ...options, 'Ajouter au panier');
  await questions.waitFor({ state: 'detached' });
}
