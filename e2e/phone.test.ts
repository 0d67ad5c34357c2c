import { expect } from 'vitest';
import { journey } from './journey';

journey('what is too wide for a phone makes nothing else larger than its screen', async (stage) => {
  const { address } = await stage.start();
  const viewport = { width: 360, height: 640 };
  const phone = await stage.browser.browser()!.newContext({ viewport, isMobile: true });
  const page = await phone.newPage();
  await page.goto(address);
  const width = await page.evaluate(async () => {
    document.body.append(
      Object.assign(document.createElement('div'), { style: 'width: 500px; height: 9px' }),
    );
    // The browser takes it into account with the next picture.
    for (let picture = 0; picture < 3; picture++) await new Promise(requestAnimationFrame);
    return innerWidth;
  });
  expect(width).toBe(viewport.width);
});
