// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { RealmService } from '../../data/RealmService';
import { platform } from '../../platform/platform';
import { AroundScreen } from '../../testing/AroundScreen';
import { addArticle } from '../../testing/addArticle';
import { expectConsole } from '../../testing/expectConsole';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { resizeWindow } from '../../testing/resizeWindow';
import { ArticlesManagementScreen } from './ArticlesManagementScreen';
import { selectedFamille } from './selectedFamille';

/**
 * Each test gets its own register, but the chosen family and the catalogue lock live outside it
 * and are put back by hand in `afterEach`.
 */
let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // Wide enough for the wide layout, in which the filter button also shows the name of the chosen
  // family.
  resizeWindow(1280, 800);
  const realm = RealmService.getRealm();
  realm.write(() => {
    for (const libelle of ['Plats', 'Vins']) realm.create('Famille', { id: libelle, libelle });
  });
  // The name serves as the id as well, which is why `article('RÖSTI')` can look it up.
  addArticle('MERLOT', 38, 'unique', 'Vins');
  addArticle('RÖSTI', 21, 'unique', 'Plats');
});
afterEach(async () => {
  // The page is taken down first, so that nothing is still drawn from the register when it closes.
  cleanup();
  selectedFamille.set(null);
  ConfigAuthorityService.setCatalogLocked(false);
  await register.close();
});

const open = () => render(<ArticlesManagementScreen />, { wrapper: AroundScreen });
/**
 * The async `act` lets promises started by the click settle before the test goes on.
 */
const press = (name: string) => act(async () => void fireEvent.click(findButton(name)));
/**
 * Null when no such row is drawn, so the same helper proves that an article is absent.
 */
const row = (libelle: string) => screen.queryByText(libelle)?.closest('button') ?? null;
const openArticle = (libelle: string) => act(async () => void fireEvent.click(row(libelle)!));
const article = (id: string) => RealmService.getRealm().find('Article', id);

test('the articles of a family are found again when the page is left, and their prices changed', async () => {
  open();
  await press('Filtrer par famille');
  await press('Vins');
  // Unmounting stands for leaving the page; the family chosen before must outlive it.
  cleanup();
  open();
  // RÖSTI belongs to Plats, so its absence shows that the filter on Vins still holds.
  expect(row('RÖSTI')).toBeNull();
  await openArticle('MERLOT');
  // A decimal comma is accepted: "39,5" is listed as 39.50 CHF.
  fireEvent.change(screen.getByLabelText('Prix', { selector: 'input' }), { target: { value: '39,5' } });
  await press('Modifier');
  await waitFor(() => expect(row('MERLOT')!.textContent).toContain('39.50 CHF'));

  fireEvent.click(screen.getByRole('tab', { name: 'A-Z' }));
  cleanup();
  // The sorting is kept on the device under this key, not just in memory.
  expect(await platform.keyValue.get('@quillora_articles_sort_mode')).toBe('byAlpha');
});

test('a refused write is told and leaves what was typed; a deletion says what became of the article', async () => {
  const error = expectConsole('disk I/O error');
  open();
  await press('Ajouter un article');
  fireEvent.change(screen.getByLabelText(/^Libellé/), { target: { value: 'Fendant' } });
  fireEvent.click(screen.getByRole('combobox'));
  fireEvent.click(await screen.findByRole('option', { name: 'Vins' }));
  // Fails a single write, so the second press on "Créer" goes through.
  vi.spyOn(platform.database, 'write').mockImplementationOnce(() => {
    throw new Error('disk I/O error');
  });
  await press('Créer');
  expect(await screen.findByText("Impossible de sauvegarder l'article")).toBeTruthy();
  expect(error).not.toEqual([]);
  // Nothing is typed again: the dialog must still hold the name and the family for this to
  // succeed.
  await press('Créer');
  // Typed as "Fendant", the article is listed in capitals.
  await waitFor(() => expect(row('FENDANT')).toBeTruthy());

  await openArticle('FENDANT');
  // It takes two presses on a button of this name before the article is gone.
  await press('Supprimer');
  await press('Supprimer');
  expect(await screen.findByText('Article supprimé')).toBeTruthy();
  expect(row('FENDANT')).toBeNull();
});

test('while the back office manages the catalogue, articles can be found but not opened', async () => {
  act(() => ConfigAuthorityService.setCatalogLocked(true));
  open();
  // The row can still be pressed, but the press leads to a message instead of the dialog.
  await openArticle('MERLOT');
  expect(screen.getByText(/^Action désactivée/)).toBeTruthy();
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(findButton('Ajouter un article').disabled).toBe(true);
  fireEvent.change(screen.getByRole('searchbox'), { target: { value: 'rosti' } });
  // The search hides MERLOT, and the stored price of RÖSTI is still 21.
  expect([row('MERLOT'), article('RÖSTI')!.prix]).toEqual([null, 21]);
});
