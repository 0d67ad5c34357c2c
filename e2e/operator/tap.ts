import type { Locator, Page } from 'playwright-core';

/** Taps buttons one after the other, each as soon as it can be. What stands behind a name may be left out. */
export async function tap(where: Page | Locator, ...names: string[]): Promise<void> {
  for (const name of names) {
    const plain = name.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
    await where
      .getByRole('button', { name: new RegExp(`^${plain}(?= |$)`, 'i') })
      .first()
      .click();
  }
}
