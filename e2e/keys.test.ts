/*
 * Serves a page with a field, a button and an output, turns the badge reader on for 'ABC', and
 * types at it with a real keyboard. Frames that begin with 'ABC' come out in the output without
 * it; other keys end up in whatever has the focus, if they come slowly enough.
 */
import { expect } from 'vitest';
import { journey } from './journey';

journey('what a badge reader types reaches no field and no button; everything else does', async (stage) => {
  const register = await stage.startWithPages();
  const page = await stage.browser.newPage();
  await page.goto(register.address);
  await page.goto(new URL('/e2e/pages/facilities.html', register.address).href);
  await page.waitForFunction(() => globalThis.register);
  await page.evaluate(async () => {
    document.body.innerHTML = '<input><button>0</button><output></output>';
    const [button, badges] = document.querySelectorAll('button, output');
    // Each press of the button leaves one '!', so its text counts them.
    button!.addEventListener('click', () => button!.append('!'));
    const { badgeReader } = globalThis.register.platform;
    badgeReader.onFrame((payload) => badges!.append(payload, ' '));
    await badgeReader.setEnabled(true, 'ABC');
  });
  const field = page.getByRole('textbox');
  const pay = page.getByRole('button');
  const { keyboard } = page;
  /** At a reader's pace, however busy this machine is: no key waits for the answer to the one before. */
  const read = (frame: string) => Promise.all([...frame, 'Enter'].map((key) => keyboard.press(key)));

  await field.focus();
  await read('ABC1f09');
  expect(await field.inputValue()).toBe('');
  // Held back at first, for it might have been a badge.
  await keyboard.type('Abbaye AB');
  await expect.poll(() => field.inputValue()).toBe('Abbaye AB');

  await pay.focus();
  await read('ABC22');
  // Lacks 'ABC', yet its space and Enter, which would each press a focused button, come at a
  // reader's pace and press nothing.
  await read('76 10');
  expect(await pay.textContent()).toBe('0');
  // A pause parts these keys from the frame: now both count, and '0' becomes '0!!'.
  await page.waitForTimeout(200);
  await keyboard.press('Enter');
  await keyboard.press('Space');
  expect(await pay.textContent()).toBe('0!!');
  expect(await page.locator('output').textContent()).toBe('1f09 22 ');
});
