import { join } from 'node:path';
import type { Page } from 'playwright-core';
import type { Stage } from '../journey';
import { lookFirst } from '../lookFirst';
import type { RunningRegister } from '../startRegister';

export type HouseRegister = RunningRegister & { readonly page: Page; readonly dataFolder: string };

type Place = {
  readonly name: string;
  /** On which the others find it. */
  readonly address: string;
  /** The device file of what hangs on its serial port. */
  readonly printer?: string;
};

/** Starts one register of several, and opens it in a browser window of its own. */
export async function openRegister(stage: Stage, { name, address, printer }: Place): Promise<HouseRegister> {
  const dataFolder = join(stage.dataFolder, name);
  const register = await stage.run('e2e/house/serve.ts', dataFolder, address, printer ?? '');
  // Pages that share a window are drawn a few times a second.
  const browser = await stage.browser.browser()!.newContext({ locale: 'fr-CH' });
  lookFirst(browser);
  const page = await browser.newPage();
  await page.goto(register.address);
  return { ...register, page, dataFolder };
}
