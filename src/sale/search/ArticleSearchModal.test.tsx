// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import { RealmService } from '../../data/RealmService';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { panierVisible } from '../../ticket_panel/panierVisible';
import { Button } from '../../ui/Button';
import { ThemeProvider } from '../../ui/theme/ThemeProvider';
import { ToastProvider } from '../../ui/toasts/ToastProvider';
import { TicketProvider } from '../start/TicketProvider';
import { ArticleSearchModal } from './ArticleSearchModal';

let register: TestRegister;
// Gives the tests 103 active articles, 23 more than createArticleSearch lists, so that its limit
// of 80 shows.
beforeAll(async () => {
  register = await freshRegister();
  const realm = RealmService.getRealm();
  const article = { prixType: 'fixe', typeArticle: 'article', actif: true, dateCreation: new Date() };
  realm.write(() => {
    // Created first, yet expected after 'Thé vert': the search puts each 'sous_article' behind the
    // other articles.
    realm.create('Article', {
      ...article,
      id: 'lait',
      libelle: 'Lait (thé)',
      prix: 0.5,
      typeArticle: 'sous_article',
    });
    // The name doesn't contain 7610, so a hit for that query can only come from codesBarre.
    realm.create('Article', { ...article, id: 'the', libelle: 'Thé vert', prix: 3.4, codesBarre: ['7610'] });
    realm.create('Article', { ...article, id: 'divers', libelle: 'Divers', prix: 0, prixType: 'ouvert' });
    // Its name matches 'thé' too, but it is missing from the expected rows because inactive
    // articles aren't searched.
    realm.create('Article', { ...article, id: 'ancien', libelle: 'Thé noir', prix: 3, actif: false });
    for (let i = 0; i < 100; i++) {
      realm.create('Article', { ...article, id: `vin${i}`, libelle: `Vin ${i}`, prix: 20 });
    }
  });
});
afterAll(() => register.close());
// The cart lives outside React and outlasts the unmounting; without clearCart, one test's articles
// would count in the next one's itemCount.
afterEach(async () => {
  cleanup();
  await ticketActions.clearCart();
});

function Sale() {
  const [isSearching, setIsSearching] = useState(false);
  return (
    <>
      <Button title="Recherche" onPress={() => setIsSearching(true)} />
      <ArticleSearchModal visible={isSearching} onClose={() => setIsSearching(false)} />
    </>
  );
}

function openSearch() {
  render(
    <ThemeProvider>
      <TicketProvider>
        <ToastProvider>
          <Sale />
        </ToastProvider>
      </TicketProvider>
    </ThemeProvider>,
  );
  press('Recherche');
  const field = screen.getByPlaceholderText("Nom de l'article...");
  expect(document.activeElement).toBe(field);
  return field;
}
const press = (text: string) => fireEvent.click(screen.getByText(text));
/**
 * Finds the price texts and reads the whole row around each, so name and price come joined without
 * a space, as in 'Thé vert3.40 CHF'.
 */
const rows = () =>
  screen.queryAllByText(/ CHF$|^Prix libre$/).map((price) => price.parentElement?.textContent);

it('finds a piece of a name, with or without its accents, or a scanned code, and never lists more than eighty articles', async () => {
  const field = openSearch();
  await vi.waitFor(() => expect(rows()).toHaveLength(80));
  expect(rows()[1]).toBe('DiversPrix libre');
  for (const [query, found] of [
    ['  THÉ ', ['Thé vert3.40 CHF', 'Lait (thé)0.50 CHF']],
    ['the v', ['Thé vert3.40 CHF']],
    ['7610', ['Thé vert3.40 CHF']],
    ['%', []],
  ] as const) {
    fireEvent.change(field, { target: { value: query } });
    // QueryField passes a query on only after its pause of 220 ms, so the rows of the previous
    // query are still there at first.
    await vi.waitFor(() => expect(rows()).toEqual(found));
  }
  expect(screen.getByText('Aucun article trouvé')).toBeTruthy();
});

it('adds as many of the article that is chosen as the keypad says, and says so where the order isn’t in view', () => {
  openSearch();
  ticketActions.setNumericInput('3');
  press('Thé vert');
  // 3 × 3.40 makes 10.20. The keypad must be empty afterwards, or the next article would be
  // multiplied by three as well.
  expect(ticketStore.getSnapshot()).toMatchObject({ itemCount: 3, total: 10.2, numericInput: '' });
  expect(screen.getByRole('status').textContent).toContain('Article ajouté : Thé vert');
  expect(screen.queryByRole('dialog')).toBeNull();

  press('Recherche');
  expect(screen.queryByRole('status')).toBeNull();
  panierVisible.set(true);
  press('Thé vert');
  // Set back before the expectations, so that a failing one doesn't leave the flag on for the next
  // test.
  panierVisible.set(false);
  // Three from before and one now, as the keypad was emptied by the first choice.
  expect(ticketStore.getSnapshot().itemCount).toBe(4);
  expect(screen.queryByRole('status')).toBeNull();
});

it('never reports an article that the cart has refused', () => {
  // Has to come before openSearch: TicketProvider copies the actions into an object of its own
  // when it is drawn, and a later spy wouldn't reach that copy.
  const refuse = vi.spyOn(ticketActions, 'addItem').mockReturnValue(false);
  openSearch();
  press('Thé vert');
  refuse.mockRestore();
  expect(screen.getByRole('alert').textContent).toContain("Impossible d'ajouter cet article");
  expect(screen.queryByRole('status')).toBeNull();
  expect(screen.getByRole('dialog')).toBeTruthy();
});
