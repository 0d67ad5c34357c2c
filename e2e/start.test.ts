import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { journey } from './journey';

const CONTINUE = 'Continuer ici';

async function expectRegister(page: Page): Promise<void> {
  await page.locator('#root > *').first().waitFor();
  await page.getByText(CONTINUE).waitFor({ state: 'detached' });
}

journey('a second window takes the register over, and the first one says so', async (stage) => {
  const register = await stage.start();
  const first = await stage.browser.newPage();
  await first.goto(register.address);
  await expectRegister(first);
  expect(first.url()).not.toContain('key');
  await first.reload();
  await expectRegister(first);

  // A page that asks before it is left must go all the same.
  await first.evaluate(() => addEventListener('beforeunload', (event) => event.preventDefault()));
  first.on('dialog', (dialog) => dialog.dismiss());
  await first.mouse.click(1, 1);

  const second = await stage.browser.newPage();
  await second.goto(first.url());
  await second.getByText('La caisse est ouverte dans une autre fenêtre').waitFor();
  await second.getByText(CONTINUE).click();
  await first.getByText('La caisse continue dans une autre fenêtre').waitFor();
  await expectRegister(second);
});
