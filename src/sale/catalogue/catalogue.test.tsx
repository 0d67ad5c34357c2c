// @vitest-environment jsdom

import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { cartOperation } from '../../cart/operation/cartOperation';
import { paiementActions, paiementStore } from '../../cart/paiements/paiementStore';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import type { Article } from '../../data/records';
import { PaiementProvider } from '../../payment/PaiementProvider';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { SAME_FRAME_MS } from '../../platform/keys/KeySorter';
import { platform } from '../../platform/platform';
import { wait } from '../../platform/time/wait';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { saveOrder } from '../../testing/saveOrder';
import { createValeurPartagee } from '../../ui/createValeurPartagee';
import { CashierScreen } from '../CashierScreen';
import { TicketProvider } from '../start/TicketProvider';

expectConsole('ensureOfflineDefaultPaymentModes');

/**
 * Called as cart(), this reads the store anew, so an expectation sees the cart as the last action
 * left it.
 */
const cart = ticketStore.getSnapshot;
const dateCreation = new Date();

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(async () => {
  // The screen goes first, so that nothing drawn still follows the store or the register. The
  // store belongs to the module and outlives a test: without the emptying, the next one would
  // begin with this one's lines.
  cleanup();
  ticketStore.dispatch({ type: 'LOAD_TICKET', payload: {} });
  await register.close();
});

type Bouton = {
  readonly id: string;
  readonly idArticle?: string;
  readonly libelle?: string;
  readonly ordre?: number;
  readonly typeBouton?: number;
  readonly idParent?: string | null;
};

/** One screen with these articles, a button for each, and more buttons. */
function openSale(articles: readonly Partial<Article>[], boutons: readonly Bouton[] = []): void {
  const realm = RealmService.getRealm();
  realm.write(() => {
    const ecran = { id: 'e', nomEcran: 'Carte', ecranVisible: true, idMenuKiosk: '1', ordre: 0, couleur: '' };
    realm.create('Ecran', { ...ecran, dateCreation });
    for (const article of articles) createArticle(article);
    const own = articles.map(({ id }) => ({ id: `b-${id}`, idArticle: id, libelle: id }));
    // Buttons that are passed in replace the usual ones: the first test has three articles and
    // seven buttons, and gets seven, not ten.
    for (const { libelle = '', ...bouton } of boutons.length > 0 ? boutons : own) {
      // Defaults stand in for undefined only. An idParent of null is therefore stored as null, and
      // does not become the top level '0'.
      const { ordre = 0, typeBouton = 1, idParent = '0' } = bouton as Bouton;
      const place = { idEcranMenuKiosk: 'e', visibiliteBouton: true, ordre, typeBouton, idParent };
      realm.create('BoutonEcran', { ...bouton, ...place, libelleBouton: libelle, couleur: '', dateCreation });
    }
  });
  // Drawn after the write, so the first drawing already has the whole catalogue. Tests that write
  // later do so inside act, because a mounted screen then has to follow.
  renderSale();
}

function renderSale(): void {
  render(
    <AroundScreen>
      <TicketProvider>
        <PaiementProvider>
          <CashierScreen onAutoLogout={() => {}} railOpen={false} actif={createValeurPartagee(true)} />
        </PaiementProvider>
      </TicketProvider>
    </AroundScreen>,
  );
}

function createArticle(article: Partial<Article>): Article {
  // Overridden by whatever the test gives, as the article is spread last. Callers must have a
  // write open; the record that comes back can be linked to a group of options in the same write.
  const usual = { prix: 0, prixType: 'unique', typeArticle: 'normal', actif: true, codesBarre: [] };
  return RealmService.getRealm().create('Article', {
    ...usual,
    libelle: article.id ?? '',
    dateCreation,
    ...article,
  } as Article);
}

/**
 * A name can stand on several tiles and in the ticket too. The first match in the document is
 * taken, and the search then climbs from the text to the button around it.
 */
const tile = (name: string) => screen.getAllByText(name)[0]!.closest<HTMLElement>('[role=button]')!;
const press = (name: string) => fireEvent.click(tile(name));
/** Icons are letters of a private alphabet. */
const tiles = () =>
  screen
    .getAllByRole('button')
    .filter((button) => !screen.getByRole('region', { name: 'Ticket' }).contains(button))
    .map(({ textContent }) => textContent?.replace(/\p{Co}/gu, ''));

/** By then a dialog lies under the finger: lifting it must press no key there. */
async function holdDown(name: string): Promise<void> {
  fireEvent.pointerDown(tile(name));
  fireEvent.mouseDown(tile(name), { button: 0, buttons: 1 });
  // Real time has to pass for the tile to count as held. Waiting inside act lets the dialog be
  // drawn before the finger is lifted.
  await act(() => new Promise((resolve) => setTimeout(resolve, 350)));
  fireEvent.mouseUp(tile(name), { button: 0 });
  // With detail 1 this looks like a click of a pointer; fireEvent.click alone leaves it at 0. If
  // the dialog took the 9, the quantities typed next would come out wrong.
  fireEvent.click(findButton('9'), { detail: 1 });
}

function typeQuantity(digit: string): void {
  // Kept to the dialog, so that a key with the same digit elsewhere on the screen is not pressed
  // instead.
  const dialog = within(screen.getByRole('dialog'));
  fireEvent.click(dialog.getByRole('button', { name: digit }));
  fireEvent.click(dialog.getByText('Ajouter'));
}

it('shows the buttons of a level in their order, and leads into folders and out again', () => {
  openSale(
    [{ id: 'cafe' }, { id: 'the' }, { id: 'ipa' }],
    [
      { id: '1', idArticle: 'cafe', libelle: 'Café', ordre: 2 },
      { id: '2', libelle: 'Bières', ordre: 2, typeBouton: 2 },
      { id: '3', idArticle: 'the', libelle: 'Thé', ordre: 1 },
      { id: '4', idArticle: 'cafe', libelle: 'Café' },
      { id: '5', idArticle: 'the', libelle: 'Autre', typeBouton: 3 },
      { id: '6', idArticle: 'the', libelle: 'Nulle part', idParent: null },
      { id: '7', idArticle: 'ipa', libelle: 'IPA', idParent: '2' },
    ],
  );
  // By ordre: button 4 (0), 3 (1), then 2 and 1 (both 2), where Bières precedes Café although it
  // was created later. Button 5 with typeBouton 3 and button 6 without a parent are not shown, and
  // 7 waits in its folder.
  expect(tiles()).toEqual(['Café', 'Thé', 'Bières', 'Café']);
  press('Bières');
  expect(tiles()).toEqual(['Retour', 'IPA']);
  press('IPA');
  press('Retour');
  press('Café');
  press('Café');
  // Both presses hit the first Café, yet both tiles show 2: the count belongs to the article, not
  // to the button. The IPA sold inside the folder leaves no number on Bières.
  expect(tiles()).toEqual(['Café2', 'Thé', 'Bières', 'Café2']);
});

it('asks for the options of each unit and joins those that are alike', async () => {
  openSale([{ id: 'Burger', prix: 18.5 }]);
  const realm = RealmService.getRealm();
  act(() =>
    realm.write(() => {
      const articles = [realm.find('Article', 'Burger')!];
      const option = (id: string, prix: number) => createArticle({ id, prix, typeArticle: 'sous_article' });
      const groupe = { forcerPrix: false, actif: true, dateCreation, articles };
      const pain = {
        id: 'Pain',
        libelle: 'Pain',
        choixMin: 1,
        choixMax: 1,
        sousArticles: [option('pain', 0)],
      };
      realm.create('GroupeOptions', { ...groupe, ...pain });
      const sauces = [option('mayo', 1.5), option('ketchup', 0.5)];
      const choice = { id: 'Sauces', libelle: 'Sauces', choixMin: 0, choixMax: 2, sousArticles: sauces };
      realm.create('GroupeOptions', { ...groupe, ...choice });
    }),
  );

  // The keypad's number is the quantity here, so the dialog has two units to ask about. Closing it
  // sells neither of them, as the two lines expected at the end show.
  act(() => ticketActions.setNumericInput('2'));
  press('Burger');
  screen.getByText('Suivant (2/2)');
  fireEvent.click(screen.getByLabelText('Fermer'));
  // One more than 99 is refused before any options are asked for.
  act(() => ticketActions.setNumericInput('100'));
  press('Burger');
  screen.getByText('La quantité ne peut pas dépasser 99');
  expect(screen.queryByRole('dialog')).toBeNull();
  // Keeps the 100 out of the sale that follows.
  act(() => ticketActions.clearNumericInput());

  await holdDown('Burger');
  typeQuantity('3');
  for (const [sauce, next] of [
    ['mayo', 'Suivant (2/3)'],
    ['mayo', 'Suivant (3/3)'],
    ['ketchup', 'Ajouter au panier'],
  ] as const) {
    fireEvent.click(screen.getAllByText(sauce).at(-1)!);
    // A second click takes the same option twice, which Sauces allows with its choixMax of 2. The
    // last match is used because the name can occur more than once.
    if (sauce === 'mayo') fireEvent.click(screen.getAllByText(sauce).at(-1)!);
    fireEvent.click(screen.getByText(next));
  }
  // Units one and two are alike and become one line: 18.50 + 2 × 1.50 = 21.50, twice is 43. The
  // third is 18.50 + 0.50 = 19, together 62. Nobody clicked Pain: the only option of a group that
  // demands one is already chosen.
  expect(cart().items).toMatchObject([
    {
      quantity: 2,
      total: 43,
      article: { sousArticles: [{ libelle: 'PAIN' }, { libelle: 'MAYO', quantite: 2 }] },
    },
    { quantity: 1, total: 19 },
  ]);
  expect(cart().total).toBe(62);
});

it('asks for no more options than there are, and for none that was switched off', () => {
  openSale([{ id: 'Steak', prix: 30 }]);
  const realm = RealmService.getRealm();
  const change = (work: () => void) => act(() => realm.write(work));
  change(() => {
    const articles = [realm.find('Article', 'Steak')!];
    const option = (id: string) => createArticle({ id, typeArticle: 'sous_article' });
    const groupe = { choixMin: 2, choixMax: 0, forcerPrix: false, actif: true, dateCreation, articles };
    const [frites, salade] = [option('Frites'), option('Salade')];
    realm.create('GroupeOptions', {
      ...groupe,
      id: 'g',
      libelle: 'Garniture',
      sousArticles: [frites, salade],
    });
    realm.create('GroupeOptions', { ...groupe, id: 's', libelle: 'Sauce', sousArticles: [option('Mayo')] });
  });
  // The group still demands two options but has only one left, and the other group is switched off
  // while its option is still on sale.
  change(() => {
    realm.delete(realm.find('Article', 'Salade')!);
    realm.find('GroupeOptions', 's')!.actif = false;
  });
  press('Steak');
  // The minimum of 2 is lowered to the 1 option that remains; otherwise the article could not be
  // sold. A choixMax of 0 does not keep Frites from being chosen.
  expect(screen.getByText(/^Sélectionnez au moins 1 option/)).toBeTruthy();
  expect(screen.queryByText('Mayo')).toBeNull();
  fireEvent.click(screen.getAllByText('Frites').at(-1)!);
  fireEvent.click(screen.getByText('Ajouter au panier'));

  change(() => {
    realm.find('Article', 'Frites')!.actif = false;
  });
  press('Steak');
  // With Frites switched off too, nothing is left to ask, so the second Steak goes into the cart
  // at once and without options.
  expect(cart().items.map(({ article }) => article.sousArticles?.length ?? 0)).toEqual([1, 0]);
});

describe('the price', () => {
  it('is that of the order type; lines keep theirs', () => {
    openSale([{ id: 'Menu', prixType: 'multiple', prixSurPlace: 15.5, prixEmporte: 14.5 }]);
    expect(tiles()).toEqual(['Menu15.50 CHF']);
    press('Menu');
    act(() => ticketActions.setOrderType('takeAway'));
    // The tile follows the order type at once. The 1 at its end is the Menu already in the cart,
    // which was sold at the other price.
    expect(tiles()).toEqual(['Menu14.50 CHF1']);
    press('Menu');
    // Two lines, since the prices differ; the change of order type leaves the first at 15.50.
    expect(cart().items.map(({ total }) => total)).toEqual([15.5, 14.5]);
  });

  it('of an option is that of the order type too', () => {
    openSale([{ id: 'Formule', prix: 10 }]);
    const realm = RealmService.getRealm();
    act(() =>
      realm.write(() => {
        const own = { typeArticle: 'sous_article', prixType: 'multiple', prixSurPlace: 3, prixEmporte: 2.5 };
        const boisson = {
          id: 'b',
          libelle: 'Boisson',
          choixMin: 1,
          choixMax: 1,
          forcerPrix: false,
          actif: true,
        };
        const articles = [realm.find('Article', 'Formule')!];
        const sousArticles = [createArticle({ id: 'The', ...own })];
        realm.create('GroupeOptions', { ...boisson, dateCreation, articles, sousArticles });
      }),
    );
    press('Formule');
    act(() => ticketActions.setOrderType('takeAway'));
    press('Formule');
    // 10 + 3 = 13 to eat in, 10 + 2.50 = 12.50 to take away. No dialog is answered, because the
    // group's only option is compulsory.
    expect(cart().items.map(({ total }) => total)).toEqual([13, 12.5]);
  });

  it('of an open-price article comes from the keypad, for as many as were asked for', async () => {
    openSale([{ id: 'Divers', prixType: 'ouvert' }]);
    // For an open price the typed number is the price, not the quantity. The 5 goes with the 4
    // from the dialog: 4 × 5 = 20.
    act(() => ticketActions.setNumericInput('5'));
    await holdDown('Divers');
    typeQuantity('4');
    expect(cart()).toMatchObject({ numericInput: '', items: [{ quantity: 4, total: 20 }] });
  });

  it('of an open-price article is asked for when the keypad has none', () => {
    openSale([{ id: 'Divers', prixType: 'ouvert' }]);
    // The x marks the 3 as a quantity, so the price is still missing. The 7 typed in the dialog
    // makes 3 × 7 = 21, and the keypad is left empty.
    act(() => ticketActions.setNumericInput('3x'));
    press('Divers');
    const dialog = within(screen.getByRole('dialog'));
    fireEvent.click(dialog.getByRole('button', { name: '7' }));
    fireEvent.click(dialog.getByText('Confirmer'));
    expect(cart()).toMatchObject({ numericInput: '', items: [{ quantity: 3, total: 21 }] });
    expect(screen.queryByRole('dialog')).toBeNull();
  });
});

it('sells nothing with the button of an article that is gone, and says so', () => {
  openSale([{ id: 'Ancien', prix: 4, actif: false }], [{ id: '1', idArticle: 'Ancien', libelle: 'Ancien' }]);
  press('Ancien');
  expect(cart().hasItems).toBe(false);
  screen.getByText("« Ancien » n'est plus en vente.");
});

describe('a scanned code', () => {
  function scan(code: string): Promise<void> {
    // A scanner types like a keyboard and ends with Enter. The keys are sent without a pause, and
    // the empty act then lets pending work and drawing finish.
    for (const key of [...code, 'Enter']) fireEvent.keyDown(document.body, { key });
    return act(async () => {});
  }
  const bieres = [
    { id: 'Blonde', prix: 5, codesBarre: ['0761'] },
    { id: 'Blanche', prix: 6, codesBarre: ['0762'] },
  ];

  it('sells as many as the keypad says', async () => {
    openSale(bieres);
    act(() => ticketActions.setNumericInput('3'));
    await scan('0761');
    await scan('0761');
    // The first scan uses up the 3, so the second adds one: 4 × 5 = 20.
    expect(cart()).toMatchObject({ numericInput: '', items: [{ quantity: 4, total: 20 }] });
  });

  it('waits under a dialog, and types nothing into it', async () => {
    openSale(bieres);
    await holdDown('Blonde');
    await scan('0762');
    // The code is held back, not lost: once the dialog is answered with its untouched quantity of
    // 1, Blanche follows as a second line.
    expect(cart().hasItems).toBe(false);
    fireEvent.click(screen.getByText('Ajouter'));
    await act(async () => {});
    expect(cart().items).toMatchObject([
      { quantity: 1, total: 5 },
      { quantity: 1, total: 6 },
    ]);
  });

  it('is sold also when a PIN pad has taken its keys, unlike a PIN', async () => {
    openSale([{ id: 'Livre', prix: 20, codesBarre: ['97820001', '4711'] }]);
    // Stands in for the PIN pad: it takes whatever key comes until giveKeysBack is called.
    const giveKeysBack = platform.keys.take(() => true);
    for (const code of ['97820001', '4711']) await scan(code);
    // The last digit of a PIN closes the pad, also for whoever presses Enter after it.
    for (const key of '471123') fireEvent.keyDown(document.body, { key });
    giveKeysBack();
    // No digits, just the Enter that may follow a PIN. The digits before it must not be reported
    // as an unknown code.
    await scan('');
    expect(screen.queryByText('471123')).toBeNull();
    // Separates the next code from the keys before it, which would otherwise arrive in the same
    // burst.
    await wait(SAME_FRAME_MS + 20);
    await scan('97820001');
    // Three codes of Livre ended in Enter, but two count: 4711, typed while the pad had the keys,
    // could as well be a PIN.
    expect(cart().itemCount).toBe(2);
  });

  it('of an open-price article takes the typed price or asks for it, and the next one waits', async () => {
    openSale([...bieres, { id: 'Divers', prixType: 'ouvert', codesBarre: ['0770'] }]);
    act(() => ticketActions.setNumericInput('4.5'));
    await scan('0770');
    await scan('0770');
    await scan('0761');
    // The first Divers took the typed 4.50. The second has opened the dialog for its price, and
    // Blonde waits behind it.
    expect(cart().total).toBe(4.5);
    const dialog = within(screen.getByRole('dialog'));
    fireEvent.click(dialog.getByRole('button', { name: '7' }));
    fireEvent.click(dialog.getByText('Confirmer'));
    await act(async () => {});
    expect(cart().items.map(({ total }) => total)).toEqual([4.5, 7, 5]);
  });

  it('that is unknown stays in view, and lets the next one through', async () => {
    openSale([...bieres, { id: 'Divers', prixType: 'ouvert', codesBarre: ['0770'] }]);
    await scan('0769');
    for (const code of ['0761', '0768', '0768', '0770', '0762']) await scan(code);
    // Only Blonde is in: the unknown codes before and after it did not hold it up, while Blanche
    // waits until Divers has its price.
    expect(cart().itemCount).toBe(1);
    fireEvent.click(findButton('7'));
    fireEvent.click(findButton('Confirmer'));
    await act(async () => {});
    expect(cart().itemCount).toBe(3);
    // Unknown codes are listed in the order they came, each once, although 0768 was scanned twice.
    expect(screen.getByRole('dialog').textContent).toMatch(/0769\n0768$/);
  });

  const payment = () => screen.queryByRole('dialog', { name: 'Paiement' });

  it('belongs to the guest who is about to pay, also once a part is paid', async () => {
    openSale(bieres);
    await scan('0761');
    fireEvent.click(findButton('Encaissement'));
    act(() => paiementActions.addPaiement({ montant: 2 }));
    await scan('0762');
    expect(payment()).toBeNull();
    expect(cart().total).toBe(11);
    fireEvent.click(findButton('Encaissement'));
    // The scan closed the payment but kept the 2 already paid: 5 + 6 = 11, of which 9 are left.
    expect(paiementStore.getSnapshot()).toMatchObject({ montantTotal: 11, montantRestant: 9 });
  });

  it('is refused while a card is charged or a bill is split, and joins no other cart', async () => {
    openSale(bieres);
    await scan('0761');
    const refused = () => screen.queryAllByText(/^« Blanche » n'est pas sur ce ticket/).length;
    fireEvent.click(findButton('Encaissement'));
    let end = () => {};
    // An operation that lasts until end() is called, as a card terminal would keep the cart busy.
    const charging = cartOperation.run(() => new Promise<void>((resolve) => (end = resolve)));
    await scan('0762');
    expect([refused(), payment()]).toEqual([1, expect.anything()]);
    // Returning the promise makes act wait until the operation is really over; before that the
    // cart still counts as busy.
    await act(() => {
      end();
      return charging;
    });
    fireEvent.keyDown(document.body, { key: 'Escape' });

    await act(() => saveOrder('5'));
    act(() => void TicketLoadingService.loadPendingTicketForTable('5'));
    fireEvent.click(findButton('Encaissement'));
    fireEvent.click(findButton('Séparer la note'));
    await screen.findByText('Par convives');
    await scan('0762');
    fireEvent.click(findButton('Payer le reste'));
    await scan('0762');
    // One refusal each for the charge, the split and the payment of the rest. The payment stays
    // open, unlike when a scan is accepted.
    expect([refused(), payment()]).toEqual([3, expect.anything()]);
    fireEvent.keyDown(document.body, { key: 'Escape' });
    fireEvent.click(findButton('Remettre en attente'));
    // None of the three refused codes was kept for later: there is one article, as many as were
    // accepted.
    expect(cart().itemCount).toBe(1);
  });

  it('is refused once the cart that it came for has ended', async () => {
    openSale(bieres);
    // Not the wording of the test before: here the ticket itself is gone, there it could not be
    // changed.
    const refused = () => screen.queryAllByText(/^« Blanche » n'est sur aucun ticket/).length;
    await act(() => saveOrder('5'));
    await scan('0761');
    fireEvent.click(findButton('C'));
    await scan('0762');
    fireEvent.click(findButton('Vider'));
    await act(async () => {});
    // The code waited under the question whether to clear. Its cart was then emptied, so it is
    // refused instead of opening a new one.
    expect([refused(), cart().itemCount]).toEqual([1, 0]);

    await scan('0761');
    fireEvent.click(findButton('Mettre en attente'));
    await screen.findByText('Sélection de table');
    await scan('0762');
    fireEvent.click(within(screen.getByRole('dialog')).getByRole('button', { name: '7' }));
    fireEvent.click(findButton('Confirmer'));
    // Putting a ticket on hold finishes later, so the result is polled. The code scanned during
    // the choice of table joins neither cart.
    await vi.waitFor(() => expect([refused(), cart().itemCount]).toEqual([2, 0]));
    await scan('0762');
    // Refusal ends with the old cart: a code scanned afterwards begins a new one.
    expect(cart().itemCount).toBe(1);
  });
});
