import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect } from 'vitest';
import { journey } from './journey';
import { setUp } from './operator/setUp';

journey('a new register is set up once, and is found again after a crash and a restart', async (stage) => {
  function setting(cle: string): unknown {
    const file = new Database(join(stage.dataFolder, 'register.db'), { readonly: true });
    const valeur = file.prepare('SELECT valeur FROM Configuration WHERE cle = ?').pluck().get(cle);
    file.close();
    return valeur;
  }

  let register = await stage.start();
  const page = await stage.browser.newPage();
  await page.goto(register.address);
  await setUp(page, 'Suisse');
  await page.getByRole('button', { name: 'Manager' }).click();
  const actions = page.getByRole('button', { name: 'Actions' }).first();
  await actions.waitFor();
  expect([setting('pays'), setting('devise_defaut')]).toEqual(['CH', 'CHF']);

  // The page that stayed open finds the device again, and what is changed there is kept.
  await register.end();
  await page.getByRole('button', { name: 'Se déconnecter' }).click();
  register = await stage.start(register.port);
  await page.getByRole('button', { name: 'Manager' }).click();
  const foldRail = async () => {
    await actions.click();
    return setting('cashier_action_rail_open');
  };
  await expect.poll(foldRail, { interval: 500, timeout: 20_000 }).toBe('false');

  // Nobody else works here, and the manager has no PIN: the register opens at once.
  await register.end();
  register = await stage.start();
  await page.goto(register.address);
  await actions.waitFor();
});
