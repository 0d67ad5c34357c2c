// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { ticketActions } from '../../cart/ticketActions';
import { ticketStore } from '../../cart/ticketStore';
import type { SerializedGroupeOptions } from '../../data/preload/SerializedArticle';
import { AroundScreen } from '../../testing/AroundScreen';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { resizeWindow } from '../../testing/resizeWindow';
import { construireArticlesForces, tousGroupesForces } from './groupesForces';
import { OptionsModal } from './OptionsModal';

/**
 * One register serves all tests of the file, so the cart has to be emptied after each of them.
 */
let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
});
afterAll(() => register.close());
afterEach(async () => {
  cleanup();
  await ticketActions.clearCart();
});

type Rules = Partial<SerializedGroupeOptions>;

/**
 * Ids, names and labels are all the same text, so a test can name an option by its label. `rules`
 * may override the free defaults, but not the id, the label or the options.
 */
function group(libelle: string, rules: Rules, options: Record<string, number>): SerializedGroupeOptions {
  const sousArticles = Object.entries(options).map(([nom, prix]) => ({
    ...{ id: nom, nom, libelle: nom, prix, prixType: 'fixe', typeArticle: 'sous_article', actif: true },
    ...{ prixSurPlace: null, prixEmporte: null, familleId: null },
  }));
  // A `choixMax` of 0 sets no upper limit; with `choixMin` 0 the group is valid without a choice.
  const free = { choixMin: 0, choixMax: 0, forcerPrix: false, prixForce: null, actif: true };
  return { ...free, ...rules, id: libelle, libelle, sousArticles };
}

/**
 * One option that must be taken: the dialog opens with it already chosen.
 */
const PAIN = group('Pain', { choixMin: 1, choixMax: 1 }, { pain: 0 });
const SAUCES = group('Sauces', { choixMax: 2 }, { mayo: 1.5, ketchup: 0.5, curry: 0.8 });

function burger(...groupesOptions: SerializedGroupeOptions[]) {
  return { id: 'burger', nom: 'Burger', libelle: 'Burger', prix: 18.5, groupesOptions };
}

/**
 * Each confirmed line goes to the cart by itself with a quantity of 1, so merging equal units is
 * left to the cart.
 */
function open(article: ReturnType<typeof burger>, quantity = 1) {
  render(
    <AroundScreen>
      <OptionsModal
        visible
        article={article}
        quantity={quantity}
        onConfirm={(lignes) => lignes.forEach((ligne) => void ticketActions.addItem(ligne, ligne.quantity))}
        onClose={() => {}}
      />
    </AroundScreen>,
  );
}

/**
 * A tile is named by its option and price run together, hence 'mayo1.50 CHF'. The stepper stands
 * outside the button, so the name stays the same once the option is chosen.
 */
const press = (name: string) => fireEvent.click(findButton(name));
const isInert = (name: string) => findButton(name).disabled;
const total = () => screen.getByRole('status').textContent;

test('each unit gets its own options, and equal units become one line of the cart', () => {
  resizeWindow(390, 844);
  open(burger(PAIN, SAUCES), 3);
  // All three units count from the start: 3 × 18.50.
  expect(total()).toBe('55.50 CHF');
  // The button names the unit that comes next. The first two units get two mayo each, the third
  // gets ketchup.
  for (const next of ['Suivant (2/3)', 'Suivant (3/3)']) {
    press('mayo1.50 CHF');
    press('mayo1.50 CHF');
    press(next);
  }
  press('ketchup0.50 CHF');
  // 55.50 + 4 × 1.50 + 0.50.
  expect(total()).toBe('62.00 CHF');
  press('Ajouter au panier');
  const lines = ticketStore
    .getSnapshot()
    .items.map(({ quantity, total, article }) => [
      quantity,
      total,
      article.sousArticles?.map(({ libelle }) => libelle),
    ]);
  // Two units at 18.50 + 2 × 1.50 = 21.50 make 43; the third costs 18.50 + 0.50 = 19.
  expect(lines).toEqual([
    [2, 43, ['PAIN', 'MAYO']],
    [1, 19, ['PAIN', 'KETCHUP']],
  ]);
});

test('a group holds to its limits: how many different options, not how many of each', () => {
  resizeWindow(390, 844);
  open(burger(PAIN, SAUCES));
  press('mayo1.50 CHF');
  press('mayo1.50 CHF');
  // Two mayo are one of the two different options allowed, so curry stays open until ketchup is
  // added.
  expect(isInert('curry0.80 CHF')).toBe(false);
  press('ketchup0.50 CHF');
  expect(isInert('curry0.80 CHF')).toBe(true);
  press('mayo1.50 CHF');
  // 18.50 + 3 × 1.50 + 0.50: a full group still takes more of what is chosen.
  expect(total()).toBe('23.50 CHF');
  // In a single choice the second tap takes the option back, which leaves the group below its
  // minimum of 1.
  press('pain');
  expect(isInert('Ajouter au panier')).toBe(true);
  press('pain');
  expect(isInert('Ajouter au panier')).toBe(false);
});

test('a tablet shows all units, and goes back to one that was done', () => {
  // 768 is the smallest width at which the units are shown.
  resizeWindow(768, 1024);
  open(burger(group('Bonus', { forcerPrix: true, prixForce: 0 }, { jus: 4 })), 2);
  press('jus');
  expect(screen.getByText('Inclus')).toBeTruthy();
  // The current card also holds its groups and its total, so this short text belongs to the other
  // one: here the waiting second unit, after 'Suivant' the finished first.
  expect(isInert('Burger1x 18.50 CHF')).toBe(true);
  press('Suivant (2/2)');
  press('Burger1x 18.50 CHF');
  expect(screen.getByText('Configuration article 1/2')).toBeTruthy();
});

test('an article that leaves no choice needs no dialog', () => {
  // An article without groups gives false: there is nothing forced to add to it.
  expect([[PAIN], [PAIN, SAUCES], []].map(tousGroupesForces)).toEqual([true, false, false]);
  const sousArticles = [
    { articleId: 'pain', familleId: null, libelle: 'PAIN', quantite: 1, prixUnitaire: 0, ordre: 0 },
  ];
  expect(construireArticlesForces(burger(PAIN), 2)).toMatchObject([
    { quantity: 1, sousArticles, originalQuantity: 2, itemIndex: 1 },
    { quantity: 1, sousArticles, originalQuantity: 2, itemIndex: 2 },
  ]);
});
