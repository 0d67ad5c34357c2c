// @vitest-environment jsdom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Platform, providePlatform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { resizeWindow } from '../../testing/resizeWindow';
import type { CustomerDisplayReceiverState } from '../link/CustomerDisplayReceiverState';
import { sanitizeContent } from '../link/customerDisplayProtocol';
import { GuestView } from './GuestView';
import { resolveDisplayView } from './resolveDisplayView';

// Each test starts with a fresh platform.
beforeEach(() => {
  // The platform has nothing but a key-value store in which every key reads as null. The cast
  // hides that the other parts are absent, so a view that comes to use one needs it added here.
  providePlatform({ keyValue: { get: async () => null } } as unknown as Platform);
});
// Real timers return here and not at the end of the test that fakes them, so a failed expectation
// can't leave fake time to the next test.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

/**
 * A linked register with nothing on screen. Tests name only what differs from that, which keeps
 * the cases below short.
 */
const state = (given: Partial<CustomerDisplayReceiverState>): CustomerDisplayReceiverState => ({
  status: 'connecte',
  link: null,
  screen: null,
  welcomeMessage: null,
  welcomeSub: null,
  currencySymbol: 'CHF',
  attenteDepuis: null,
  ...given,
});
const cafe = { libelle: 'Café', quantity: 3, total: 13.2 };

// Each row gives a name, the differences from the idle state, and the expected mode. Time stands
// at 16,000: a register waited for since 1001 has been gone 14,999 ms and still counts as present,
// while one since 1000 has reached 15,000 ms and is missing. Three rows also fix priorities: a
// payment wins over a highlighted amount due, an amount due needs no lines, and a sale is dropped
// once its register has gone.
test.each([
  ['no register yet', { status: 'non_lie' }, 'non_lie'],
  ['nothing sold', {}, 'repos'],
  ['a sale', { screen: { items: [cafe], total: 13.2 } }, 'ticket'],
  ['a sum without lines', { screen: { total: 5, amountDue: 5, highlightAmountDue: true } }, 'ticket'],
  ['a payment', { screen: { total: 12, amountPaid: 20 } }, 'rendu'],
  [
    'a payment before its dialog has gone',
    { screen: { total: 12, amountPaid: 12, highlightAmountDue: true } },
    'rendu',
  ],
  [
    'a register that has just gone',
    { status: 'attente', attenteDepuis: 1001, screen: { items: [cafe] } },
    'repos',
  ],
  ['a register that is missing', { status: 'attente', attenteDepuis: 1000 }, 'repos, introuvable'],
] as const)('with %s', (_, given, expected) => {
  // The screen is taken out because it has to pass through `sanitizeContent`, which fills it up
  // from the few fields given; null stays null.
  const { screen = null, ...rest } = given as { screen?: object };
  const { mode, introuvable } = resolveDisplayView(
    state({ ...rest, screen: screen && sanitizeContent(screen) }),
    16_000,
  );
  // Joins both results into one text, so that a row also fails when the register is wrongly called
  // missing.
  expect(mode + (introuvable ? ', introuvable' : '')).toBe(expected);
});

/**
 * Renders a guest view for the given content and returns all text on the page. `look` overrides
 * any prop, such as the pictures.
 */
async function show(content: object, look: Partial<Parameters<typeof GuestView>[0]> = {}) {
  const view = (
    <AroundScreen>
      <GuestView
        snapshot={state({ screen: sanitizeContent(content) })}
        now={0}
        contenu={null}
        visuels={[]}
        {...look}
      />
    </AroundScreen>
  );
  // A test may call this several times; without the cleanup the text of the earlier view would
  // still be in the body.
  cleanup();
  // The async form of `act` also lets promises started by the rendering settle before the text is
  // read.
  await act(async () => void render(view));
  return document.body.textContent;
}

test('the guest reads what is sold, what is due, and what comes back', async () => {
  const sale = { items: [cafe, { libelle: 'Thé', quantity: 1, total: 4.8 }], total: 18 };
  // A quantity of one is not written: the tea has no '1×' before its name.
  expect(await show(sale)).toBe('3×Café13.20 CHFThé4.80 CHFTotal18.00 CHF');
  // A quantity of 4/3 is cut to two decimals for display.
  expect(await show({ items: [{ ...cafe, quantity: 4 / 3, total: 5.85 }], total: 5.85 })).toContain(
    '1.33×Café5.85',
  );
  // The pattern ends with `$`, so the amount due and then the amount paid must be the last things
  // on the page.
  expect(await show({ ...sale, highlightAmountDue: true, amountPaid: 10, amountDue: 8 })).toMatch(
    /À payer8.00 CHFPayé10.00 CHF$/,
  );
  // The highlight alone isn't enough: with nothing left to pay, the block for the amount due must
  // go.
  expect(await show({ ...sale, highlightAmountDue: true, amountPaid: 18, amountDue: 0 })).not.toContain(
    'À payer',
  );
  expect(await show({ total: 18, amountPaid: 20, change: 2 })).toContain('Rendu2.00 CHF');
  // No change is given here, so the thanks take its place.
  expect(await show({ total: 18, amountPaid: 18 })).toContain('Merci');
});

test('pictures change by themselves, and beside a bill more slowly', async () => {
  // Large enough for pictures to stand beside the bill; the second round of the loop depends on
  // it.
  resizeWindow(1280, 800);
  vi.useFakeTimers();
  const contenu = {
    messageBienvenue: 'Salut',
    messageAttente: null,
    theme: 'dark',
    couleurAccent: null,
    dureeVisuelMs: 10_000,
    visuelsPendantVente: true,
  } as const;
  // The picture drawn last lies on top, so the last image in the document is the one the guest
  // sees.
  const top = () => [...document.images].at(-1)!.getAttribute('src');
  // Idle pictures follow the configured 10,000 ms; beside a bill each one stays three times as
  // long.
  for (const [content, every] of [
    [{}, 10_000],
    [{ items: [cafe], total: 13.2 }, 30_000],
  ] as const) {
    await show(content, { contenu, visuels: ['/visuels/a.png', '/visuels/b.png'] });
    expect(top()).toBe('/visuels/a.png');
    // One millisecond short of the change the first picture must still be there, which pins the
    // interval exactly and not just roughly.
    act(() => void vi.advanceTimersByTime(every - 1));
    expect(top()).toBe('/visuels/a.png');
    act(() => void vi.advanceTimersByTime(1));
    expect(top()).toBe('/visuels/b.png');
    // After the second of two pictures the first one returns.
    act(() => void vi.advanceTimersByTime(every));
    expect(top()).toBe('/visuels/a.png');
  }
});
