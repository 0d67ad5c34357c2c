/*
 * Checks what reaches the second screen when sales, change, welcomes and settings follow one
 * another. A fresh register is opened for each test, and the platform's updateContent is replaced
 * by a recorder, so that the tests read the content handed over instead of a drawn window. Content
 * enters through the broadcast, the bridge or the display service and ends in the same list. The
 * last test needs none of this and calls optionsPresentation directly.
 */
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { ticketActions } from '../cart/ticketActions';
import { saveRealmConfig } from '../data/saveRealmConfig';
import type { CustomerScreenParams } from '../platform/CustomerDisplay';
import { platform } from '../platform/platform';
import { freshRegister, type TestRegister } from '../testing/freshRegister';
import { AfficheurDisplayService } from './AfficheurDisplayService';
import { AfficheurService } from './AfficheurService';
import { CustomerDisplayBroadcast } from './CustomerDisplayBroadcast';
import type { CustomerDisplayContent } from './CustomerDisplayContent';
import { CustomerScreenBridge } from './CustomerScreenBridge';
import { followCart } from './followCart';
import { optionsPresentation } from './optionsPresentation';

let register: TestRegister;
let shown: CustomerScreenParams[];
/**
 * Throws no error of its own when nothing was shown: the value is then undefined, and the matcher
 * fails.
 */
const last = () => shown.at(-1)!;

beforeEach(async () => {
  register = await freshRegister();
  shown = [];
  // Set anew for each test, after the register is open, so that the list holds only what this test
  // shows.
  vi.spyOn(platform.customerDisplay, 'updateContent').mockImplementation(async (content) => {
    shown.push(content);
  });
});
// The real clock comes back before the register closes, since closing is awaited and could hang on
// a timer that a fake clock never fires.
afterEach(async () => {
  vi.useRealTimers();
  await register.close();
});

/**
 * Paid 10 for a bill of 9. The total of 9 tells this content from the welcome, whose total is 0,
 * in the lists below.
 */
const change: CustomerDisplayContent = { items: [], total: 9, amountPaid: 10, change: 1 };
const welcome: CustomerDisplayContent = { items: [], total: 0, welcomeMessage: 'Bienvenue' };
const sale = (total: number): CustomerDisplayContent => ({
  items: [{ libelle: 'Café', quantity: 1, total }],
  total,
});

describe('the change stays in view', () => {
  type Step = readonly [at: number, content: CustomerDisplayContent];
  // Each row gives the contents sent, with their times in milliseconds, then the times and totals
  // that must reach the screen. In the first row the sale sent at 1000 is held back while the one
  // at 1600 takes the place of the change.
  test.each<[string, readonly Step[], readonly (readonly [at: number, total: number])[]]>([
    [
      'until something else is sold',
      [
        [0, change],
        [1000, sale(1)],
        [1600, sale(2)],
      ],
      [
        [0, 9],
        [1600, 2],
      ],
    ],
    [
      'for eight seconds before the welcome',
      [
        [0, change],
        [2000, welcome],
      ],
      [
        [0, 9],
        [8000, 0],
      ],
    ],
    [
      'for as long as nothing follows',
      [
        [0, change],
        [9000, welcome],
      ],
      [
        [0, 9],
        [9000, 0],
      ],
    ],
    [
      'anew for the next one',
      [
        [0, change],
        [1000, welcome],
        [3000, change],
      ],
      [
        [0, 9],
        [3000, 9],
      ],
    ],
  ])('%s', (_, steps, expected) => {
    // The clock starts at 0, so Date.now() is the time passed since the start and compares
    // directly with the times in the rows.
    vi.useFakeTimers({ now: 0 });
    const seen: (readonly [number, number])[] = [];
    vi.mocked(platform.customerDisplay.updateContent).mockImplementation(async ({ total }) => {
      seen.push([Date.now(), total]);
    });
    for (const [at, content] of steps) {
      // The rows hold absolute times, so only the difference is advanced: from 1000 to 1600 that
      // is 600.
      vi.advanceTimersByTime(at - Date.now());
      CustomerDisplayBroadcast.updateContent(content);
    }
    // Just short of eight seconds after the last step. In the last row this ends at 10900: a
    // welcome still due at 8000 from the first change would be seen, while the one that the second
    // change holds until 11000 is not.
    vi.advanceTimersByTime(7900);
    expect(seen).toEqual(expected);
    // What is still waiting runs out under the fake clock, after the check, so it can't alter the
    // result.
    vi.runAllTimers();
  });
});

test('a sale that leaves the cart leaves its change in view', () => {
  vi.useFakeTimers();
  AfficheurService.createAfficheur({ modele: 'LCD', isActif: true });
  // The function given runs each follow-up at once, without waiting for anything. What followCart
  // returns ends the following when the test is over.
  onTestFinished(followCart((then) => then()));
  CustomerDisplayBroadcast.updateContent(change);
  ticketActions.clearCart();
  expect(last()).toMatchObject({ total: 9, change: 1 });
  vi.runAllTimers();
});

test('the bill comes back when its sale was not stored, and after the screen was tried', async () => {
  AfficheurService.createAfficheur({ modele: 'LCD', isActif: true });
  CustomerDisplayBroadcast.updateContent(sale(9));
  // The change has no items, so the bill's lines leave the screen and must be brought back from
  // what the broadcast remembers.
  CustomerDisplayBroadcast.updateContent(change);
  expect(last()).toMatchObject({ items: [], total: 9, amountPaid: 10 });
  CustomerDisplayBroadcast.takeBackChange();
  expect(last()).toMatchObject(sale(9));
  // Nothing holds it up any more.
  CustomerDisplayBroadcast.updateContent(sale(12));
  // This goes to the screen past the broadcast, which still holds the sale of 12 and can therefore
  // show it again.
  await AfficheurDisplayService.showWelcomeMessage('Salut', '');
  expect(last()).toMatchObject({ items: [], welcomeMessage: 'Salut' });
  CustomerDisplayBroadcast.showAgain();
  expect(last()).toMatchObject(sale(12));
});

test('the second screen is told how to write amounts, and shows at once what is set for it', () => {
  AfficheurService.createAfficheur({ modele: 'LCD', isActif: true, messageBienvenue: 'Café du Port' });
  CustomerScreenBridge.updateContent(sale(4.5));
  expect(last()).toMatchObject({
    total: 4.5,
    welcomeMessage: 'Café du Port',
    theme: 'light',
    currencySymbol: 'CHF',
    language: 'fr',
  });

  // No content is sent after this: saving the theme alone must make the bridge show the current
  // sale again, with its total of 4.5.
  saveRealmConfig('afficheur_theme', 'dark');
  expect(last()).toMatchObject({ total: 4.5, theme: 'dark' });
});

test('single events reach a second screen that is set up as the display', async () => {
  // No display has been created yet, so there is nowhere to show the welcome, and the answer is
  // false.
  expect(await AfficheurDisplayService.displayWelcome()).toBe(false);
  AfficheurService.createAfficheur({ modele: 'LCD', isActif: true });
  // Two teas at 4.8 make one line of 9.6, which is also the amount due.
  expect(await AfficheurDisplayService.displayArticle({ nom: 'Thé', prix: 4.8 }, 2)).toBe(true);
  expect(last()).toMatchObject({ items: [{ libelle: 'Thé', quantity: 2, total: 9.6 }], amountDue: 9.6 });
  await AfficheurDisplayService.displayTotal(27.5, 3);
  expect(last()).toMatchObject({ items: [], total: 27.5, amountDue: 27.5, highlightAmountDue: true });
  // The empty second line is replaced by the default text.
  await AfficheurDisplayService.showWelcomeMessage('Salut', '');
  expect(last()).toMatchObject({ total: 0, welcomeMessage: 'Salut', welcomeSub: 'En attente...' });
});

test('what the back office has chosen goes before what is set on the register', () => {
  const contenu = {
    configId: 'c',
    rev: '1',
    messageBienvenue: ' ',
    messageAttente: 'Fermé le lundi',
    theme: 'light',
    couleurAccent: '#F59E0B',
    dureeVisuelMs: 5000,
    visuelsPendantVente: true,
    visuels: [],
  } as const;
  // The file name after the last slash is all that survives of the path:
  // '/data/documents/afficheur-visuels/ab.png' becomes '/visuels/ab.png'. The blank welcome falls
  // back to the register's 'Bienvenue', while the other back office values win. The pictures come
  // from the list beside contenu, not from the empty one inside it.
  const visuel = { id: 'a', ordre: 0, sha256: 'ab', contentType: 'image/png', octets: 1, url: 'u' };
  expect(
    optionsPresentation({
      contenuBo: { contenu, visuels: [{ ...visuel, chemin: '/data/documents/afficheur-visuels/ab.png' }] },
      configLocale: { theme: 'dark', accentColor: '#000000' },
      messagesLocaux: { welcomeMessage: 'Bienvenue', welcomeSub: 'Bonjour' },
    }),
  ).toEqual({
    theme: 'light',
    accentColor: '#F59E0B',
    welcomeMessage: 'Bienvenue',
    welcomeSub: 'Fermé le lundi',
    visuels: ['/visuels/ab.png'],
    dureeVisuelMs: 5000,
    visuelsPendantVente: true,
  });
});
