// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ArticleService } from '../../catalogue/ArticleService';
import { GroupeOptionsService } from '../../catalogue/GroupeOptionsService';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { resizeWindow } from '../../testing/resizeWindow';
import { GroupesOptionsScreen } from './GroupesOptionsScreen';

/**
 * Replaced before each test, so no test sees the records of another.
 */
let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // Wide enough for both columns. Below 720 the options would be behind a tab, and the tests press
  // their buttons without opening one.
  resizeWindow(1280, 800);
});
afterEach(async () => {
  // The screen is unmounted first, so nothing drawn still reads from the register when it closes.
  cleanup();
  await register.close();
});

/**
 * Each click has its own awaited act, so what it opens is drawn before the next name is looked up.
 */
const press = async (...names: readonly string[]) => {
  for (const name of names) await act(async () => void fireEvent.click(findButton(name)));
};
/**
 * The option dialog lies over the group's form and both have a field 'Libellé *'. The last match
 * belongs to the one on top.
 */
const type = (label: string, value: string) =>
  fireEvent.change(screen.getAllByLabelText(label).at(-1)!, { target: { value } });
const addOption = (libelle: string, more = {}) =>
  ArticleService.createArticle({ libelle, prix: 3, typeArticle: 'sous_article', ...more });
/**
 * Reads what is stored, not what is drawn: each group's name with the names of its options.
 */
const groupes = () =>
  GroupeOptionsService.getAllGroupesOptions()
    .toArray()
    .map(({ id, libelle }) => [
      libelle,
      GroupeOptionsService.getSousArticlesByGroupe(id).map((one) => one.libelle),
    ]);

test('a group is made once with the options chosen for it, also after a refused write', async () => {
  await addOption('FRITES');
  await addOption('SALADE');
  render(<GroupesOptionsScreen />, { wrapper: AroundScreen });
  await press('Nouveau', 'Ajouter existant', 'Ajouter cet article : FRITES');
  // FRITES only waits for the group so far, yet it already counts as added.
  expect(findButton('Déjà ajouté').disabled).toBe(true);
  fireEvent.click(screen.getByRole('checkbox', { name: 'SALADE' }));
  // The search hides SALADE, which was ticked before; the count of 1 shows that the selection
  // outlives the filter.
  fireEvent.change(screen.getByPlaceholderText('Rechercher un article...'), { target: { value: 'frites' } });
  expect(screen.getByText('1 sélectionné(s)')).toBeTruthy();
  await press('Ajouter la sélection', 'Nouvelle option');
  type('Libellé *', ' riz  blanc ');
  // Unreadable as an amount, so the dialog stays open with a message and the price can be typed
  // again.
  type('Prix', 'deux');
  await press('Créer');
  expect(screen.getByText(/^Ce prix n'est pas lisible/)).toBeTruthy();
  type('Prix', '2,50');
  await press('Créer');
  expect(screen.getByText('CHF 2.50')).toBeTruthy();

  // The option dialog has closed, so the last such field is the group's again.
  type('Libellé *', 'Garniture');
  const error = expectConsole('disk I/O error');
  // Only the next write throws; later ones reach the database, which lets the second press
  // succeed.
  vi.spyOn(platform.database, 'write').mockImplementationOnce(() => {
    throw new Error('disk I/O error');
  });
  await press('Créer');
  expect(await screen.findByText('Impossible de sauvegarder le groupe')).toBeTruthy();
  // The refused write left no group behind, and the error was logged.
  expect([groupes(), error.length > 0]).toEqual([[], true]);
  await press('Créer');
  expect(screen.getByText('min 0, max illimité · 3 sous-articles')).toBeTruthy();
  // The name lost its outer spaces and became upper case, but kept the two inside. All three
  // options survived the refused write.
  expect(groupes()).toEqual([['Garniture', ['FRITES', 'RIZ  BLANC', 'SALADE']]]);
});

test('an option keeps what its small dialog does not show, and leaves its group but not the catalogue', async () => {
  const realm = RealmService.getRealm();
  // Realm creates objects only inside a write transaction.
  const famille = realm.write(() => realm.create('Famille', { id: 'f', libelle: 'Suppléments' }));
  // The dialog shows none of actif, prixType and prixSurPlace, so saving must leave them as they
  // are.
  const option = await addOption('MAYO', { famille, actif: false, prixType: 'multiple', prixSurPlace: 2 });
  await GroupeOptionsService.createGroupeOptions({ libelle: 'Sauces', choixMin: 1 }, [option.id]);
  render(<GroupesOptionsScreen />, { wrapper: AroundScreen });
  // The sale doesn't offer it.
  expect(screen.getByText('min 1, max illimité · 0 sous-article')).toBeTruthy();
  await press('Modifier le groupe : Sauces', "Modifier l'option : MAYO");
  // A sync brings another price meanwhile.
  act(() => {
    // The dialog opened with the price 3 and nobody retypes it, so saving has to keep the 9. As
    // that equals the stored price, prixType stays 'multiple' too.
    realm.write(() => realm.createOrUpdate('Article', { id: option.id, prix: 9 }));
  });
  type('Libellé *', 'mayonnaise');
  await press('Modifier');
  await waitFor(() => expect(screen.getByText('MAYONNAISE (inactif)')).toBeTruthy());
  const kept = { actif: false, prixType: 'multiple', prixSurPlace: 2, prix: 9 };
  // The option is a live Realm object, so it shows the stored values without being fetched again.
  expect(option).toMatchObject({ famille: { id: 'f' }, ...kept });

  // 'Annuler' closes the group's form without saving, yet the option has left the group.
  await press("Supprimer l'option : MAYONNAISE", 'Supprimer', 'Annuler');
  expect(screen.getByText('min 1, max illimité · 0 sous-article')).toBeTruthy();
  expect([groupes(), option.groupeOptions]).toEqual([[['Sauces', []]], null]);

  // The first 'Supprimer' asks, the second confirms.
  await press('Modifier le groupe : Sauces', 'Supprimer', 'Supprimer');
  expect(screen.getByText("Aucun groupe d'options")).toBeTruthy();
  // Still valid means that the article itself was not deleted.
  expect(option.isValid).toBe(true);
});
