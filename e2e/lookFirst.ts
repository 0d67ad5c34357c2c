import type { BrowserContext, Locator, Page } from 'playwright-core';

/** The register takes a tap that comes sooner, where something else was tapped, for the second half of a double tap. */
const LOOKING_MS = 520;
/** So far beside it, too. */
const SPREAD = 20;

type Box = Pick<DOMRect, 'x' | 'y' | 'width' | 'height'>;

const isSame = (one: Box, other: Box) =>
  one.x === other.x && one.y === other.y && one.width === other.width && one.height === other.height;
const reaches = (one: Box, other: Box) =>
  one.x < other.x + other.width + SPREAD && one.y < other.y + other.height + SPREAD;

const lastTaps = new WeakMap<Page, Box>();
/** All pages share what their locators do. */
let isTaught = false;

/** Lets every journey tap as a person does: where another button has just lain, they look first. */
export function lookFirst(context: BrowserContext): void {
  context.once('page', (first) => {
    if (isTaught) return;
    isTaught = true;
    const locators: Locator = Object.getPrototypeOf(first.locator('html'));
    const { click } = locators;
    locators.click = async function (this: Locator, options) {
      const page = this.page();
      // Who taps a word on a button taps the button.
      const box: Box = await this.evaluate((element: Element) => {
        const button = element.closest('button, [role=button], [data-touchable]') ?? element;
        return button.getBoundingClientRect().toJSON();
      });
      const last = lastTaps.get(page);
      // It may have come only now, however long ago the last tap was.
      if (last && !isSame(last, box) && reaches(last, box) && reaches(box, last))
        await page.waitForTimeout(LOOKING_MS);
      await click.call(this, options);
      lastTaps.set(page, box);
    };
  });
}
