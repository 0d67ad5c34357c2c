import type { BrowserContext, Locator, Page } from 'playwright-core';

/** The register takes a tap so soon after something else has come there for the second half of a double tap. */
const LOOKING_MS = 520;
/** So far beside a button, too. */
const SPREAD = 17;

type Tap = {
  /** Where it falls. */
  readonly x: number;
  readonly y: number;
  /** Of its button: who taps a word on one taps the button. */
  readonly place: Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>;
  /** The button was tapped last, too. */
  readonly isSame: boolean;
};

function measure(element: Element): Tap {
  const { left, right, top, bottom } = element.getBoundingClientRect();
  const button = element.closest('button, [role=button], [data-touchable]') ?? element;
  const page: { lastTapped?: Element } = window as never;
  const isSame = page.lastTapped === button;
  page.lastTapped = button;
  const place = button.getBoundingClientRect().toJSON();
  return { x: (left + right) / 2, y: (top + bottom) / 2, place, isSame };
}

function isWhereAnotherLay({ x, y, isSame }: Tap, { place: { left, right, top, bottom } }: Tap): boolean {
  const isThere = x > left - SPREAD && x < right + SPREAD && y > top - SPREAD && y < bottom + SPREAD;
  return isThere && !isSame;
}

const lastTaps = new WeakMap<Page, Tap>();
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
      // The click would do so by itself, after it was measured.
      await this.scrollIntoViewIfNeeded();
      const tap = await this.evaluate(measure);
      const last = lastTaps.get(page);
      // It may have come this very moment, long after the tap that has brought it.
      if (last && isWhereAnotherLay(tap, last)) await page.waitForTimeout(LOOKING_MS);
      await click.call(this, options);
      lastTaps.set(page, tap);
    };
  });
}
