// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { AroundScreen } from '../../testing/AroundScreen';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { writeSettings } from '../../testing/writeSettings';
import type { ArticleFormData } from '../ArticleFormData';
import { ArticleService } from '../ArticleService';
import { GroupeOptionsService } from '../GroupeOptionsService';
import { ArticleModal } from './ArticleModal';

let register: TestRegister;
// freshRegister comes first because the records below are created in the realm that it sets up.
// Each test thus starts with one family and three groups.
beforeEach(async () => {
  register = await freshRegister();
  const realm = RealmService.getRealm();
  realm.write(() => realm.create('Famille', { id: 'f', libelle: 'Plats' }));
  for (const libelle of ['Cuissons', 'Pains', 'Sauces'])
    await GroupeOptionsService.createGroupeOptions({ libelle });
});
// The screen is unmounted before the register closes, so no component is left drawn on top of a
// closed store.
afterEach(async () => {
  cleanup();
  await register.close();
});

/**
 * Presses the buttons one after another. Each press is awaited within act, so its state changes
 * are drawn before the next button is looked up.
 */
const press = async (...names: readonly string[]) => {
  for (const name of names) await act(async () => void fireEvent.click(findButton(name)));
};
const openTab = (name: string) => fireEvent.click(screen.getByRole('tab', { name }));
/**
 * getByRole throws when the box isn't in sight, so a search must leave the group visible before it
 * can be ticked.
 */
const tick = (name: string) => fireEvent.click(screen.getByRole('checkbox', { name }));
const search = (text: string) =>
  fireEvent.change(screen.getByPlaceholderText('Rechercher un groupe...'), { target: { value: text } });
/**
 * Looked up at each call, because every test has a register of its own.
 */
const famille = () => RealmService.getRealm().find('Famille', 'f');

it('adds all option groups that were ticked, also those that a search hides, and stores them at once', async () => {
  const article = await ArticleService.createArticle({
    libelle: 'Steak',
    prix: 32.4300000001,
    famille: famille(),
  });
  const save = vi.fn<(form: ArticleFormData) => void>();
  render(<ArticleModal editingArticle={article} onSave={save} onClose={() => {}} />, {
    wrapper: AroundScreen,
  });
  openTab('Production');
  await press("Ajouter des groupes d'options");
  // The trailing space is deliberate input: the search has to find "Sauces" all the same.
  search('sauce ');
  tick('Sauces');
  // This hides "Sauces", which is already ticked and must still be added below.
  search('cuis');
  tick('Cuissons');
  await press('Ajouter la sélection');
  // Reads the article itself, not the dialog. The expectations that follow run before "Modifier"
  // is pressed, so they show that the links don't wait for the form to be saved.
  const offered = () => article.groupesOptions.map(({ libelle }) => libelle);
  // "Sauces" was ticked first but comes second, so the order isn't that of ticking. "Pains" was
  // never ticked and must be absent.
  expect(offered()).toEqual(['Cuissons', 'Sauces']);
  await press('Descendre');
  expect(offered()).toEqual(['Sauces', 'Cuissons']);
  await press('Modifier');
  // The form carries the price as text with all its decimals, and the group ids in the order after
  // the move.
  expect(save.mock.lastCall![0]).toMatchObject({
    ...{ libelle: 'STEAK', prix: '32.4300000001', prixType: 'unique' },
    groupesOptions: article.groupesOptions.map(({ id }) => id),
  });
});

it('takes typed and scanned barcodes, and asks before it takes one from another article', async () => {
  // Holds the code that is scanned below, so that the dialog has to ask.
  await ArticleService.createArticle({ libelle: 'Cola', codesBarre: ['7610000000017'] });
  const save = vi.fn<(form: ArticleFormData) => void>();
  const article = await ArticleService.createArticle({ libelle: 'Eau', famille: famille() });
  render(<ArticleModal editingArticle={article} onSave={save} onClose={() => {}} />, {
    wrapper: AroundScreen,
  });
  openTab('Codes-barres');
  await press('Scanner');
  // Plays a scanner that types like a keyboard: one key for each digit, then Enter. The keys go to
  // the body, not to a field.
  for (const key of [...'7610000000017', 'Enter']) fireEvent.keyDown(document.body, { key });
  expect(await screen.findByText('Ce code est déjà lié à « Cola »')).toBeTruthy();
  await press('Confirmer');

  const field = screen.getByPlaceholderText('Ex: 3760123456789');
  // Both entries trim to 4711: the first is added, the second meets the code already in the list
  // and brings the warning.
  for (const code of [' 4711 ', '4711']) {
    fireEvent.change(field, { target: { value: code } });
    await press('Ajouter');
  }
  expect(screen.getByText('Ce code-barres est déjà ajouté à cet article')).toBeTruthy();
  await press('Modifier');
  // The codes stand in the order of adding, with the confirmed one first. The article was created
  // without a price, which the form gives as "gratuit" and "0".
  expect(save.mock.lastCall![0]).toMatchObject({
    ...{ codesBarre: ['7610000000017', '4711'], prixType: 'gratuit', prix: '0' },
  });
});

it('refuses a price that it can’t read, and two prices of which none was typed', async () => {
  // Set before the dialog is drawn, as the "Multiple" choice is offered only with takeaway on.
  writeSettings({ takeaway_mode_enabled: 'true' });
  const save = vi.fn<(form: ArticleFormData) => void>();
  const article = await ArticleService.createArticle({ libelle: 'Banquet', prix: 900, famille: famille() });
  render(<ArticleModal editingArticle={article} onSave={save} onClose={() => {}} />, {
    wrapper: AroundScreen,
  });
  const type = (selector: string, value: string) =>
    fireEvent.change(document.querySelector(selector)!, { target: { value } });
  // The first has a space inside; the second is all digits but above Number.MAX_SAFE_INTEGER. Both
  // must be refused.
  for (const [told, price] of ['1200 50', '9007610097111072'].entries()) {
    type('input[aria-label="Prix"]', price);
    await press('Modifier');
    // Messages add up on the screen: one after the first price (0 + 1), two after the second (1 +
    // 1).
    expect(screen.getAllByText("Ce prix n'est pas lisible. Exemple : 4.50")).toHaveLength(told + 1);
  }
  await press('Multiple');
  await press('Modifier');
  expect(await screen.findByText('Indiquez au moins un des deux prix')).toBeTruthy();
  expect(save).not.toHaveBeenCalled();
  // One of the two prices is enough, and an apostrophe between the thousands is accepted.
  type('input[aria-label="Prix à emporter"]', "1'200");
  await press('Modifier');
  expect(save).toHaveBeenCalledOnce();
});
