// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { RealmService } from '../../data/RealmService';
import { AroundScreen } from '../../testing/AroundScreen';
import { findButton } from '../../testing/findButton';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { BoutonEcranService } from '../BoutonEcranService';
import { AddArticleModal } from './AddArticleModal';

/**
 * One store serves the whole file: it is filled once before the tests and closed after the last
 * one.
 */
let register: TestRegister;
beforeAll(async () => {
  register = await freshRegister();
  const realm = RealmService.getRealm();
  // Fields that every article shares. `add` uses the id as the name too, so the labels of the rows
  // can be compared with ids.
  const usual = { prix: 4, prixType: 'unique', typeArticle: 'normal', dateCreation: new Date() };
  const add = (id: string, actif = true) => realm.create('Article', { ...usual, id, libelle: id, actif });
  realm.write(() => {
    for (let n = 0; n < 50; n++) add(`Vin ${n}`);
    for (const id of ['CAFÉ', 'CAFÉ CRÈME', 'Thé']) add(id);
    add('CAFÉ GLACÉ', false);
    const articleIds = ['CAFÉ', 'Vin 0'];
    BoutonEcranService.createArticleButtons({ ecranId: 'e', parentId: 'folder', articleIds, couleur: '' });
  });
});
afterAll(() => register.close());
afterEach(cleanup);

/**
 * Each click gets its own `act`, so its render is done before the next button is looked up:
 * "Ajouter 50 articles" bears that title only after "Tout sélectionner" has worked.
 */
const press = async (...names: readonly string[]) => {
  for (const name of names) await act(async () => void fireEvent.click(findButton(name)));
};
const search = (text: string) =>
  fireEvent.change(screen.getByPlaceholderText("Nom de l'article..."), { target: { value: text } });
const rows = () => screen.getAllByRole('checkbox').map((row) => row.getAttribute('aria-label'));

// "CAFÉ GLACÉ" is inactive and isn't found. "CAFÉ" has a button already, so its click ticks
// nothing. Of 50 wines "Vin 0" is placed too, which leaves 49, and with "CAFÉ CRÈME" that makes
// 50. It comes first because it was ticked first.
it('selects all that a search finds, however many, beside what was ticked before', async () => {
  const place = vi.fn<(ids: readonly string[], couleur: string) => void>();
  const close = vi.fn();
  const props = { selectedEcran: { id: 'e' }, onConfirm: place, onClose: close };
  render(<AddArticleModal {...props} />, { wrapper: AroundScreen });
  search('cafe ');
  expect(rows()).toEqual(['CAFÉ', 'CAFÉ CRÈME']);
  fireEvent.click(screen.getByRole('checkbox', { name: 'CAFÉ' }));
  fireEvent.click(screen.getByRole('checkbox', { name: 'CAFÉ CRÈME' }));
  search('vin');
  await press('Tout sélectionner', 'Ajouter 50 articles');
  const [ids, couleur] = place.mock.lastCall!;
  expect([ids.length, ids[0], ids.at(-1), couleur]).toEqual([50, 'CAFÉ CRÈME', 'Vin 49', '#2D4469']);
  expect(close).toHaveBeenCalledOnce();
});
