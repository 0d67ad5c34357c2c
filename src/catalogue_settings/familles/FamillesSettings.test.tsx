// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ConfigAuthorityService } from '../../data/ConfigAuthorityService';
import { RealmService } from '../../data/RealmService';
import { ProfilTaxeService } from '../../data/taxes/ProfilTaxeService';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { AroundScreen } from '../../testing/AroundScreen';
import { addArticle } from '../../testing/addArticle';
import { addStation } from '../../testing/addStation';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { FamillesSettings } from './FamillesSettings';

let register: TestRegister;
/**
 * Made once for all tests, and without a replacement, so the real sendEvent still runs while its
 * calls are recorded.
 */
const sent = vi.spyOn(MultiCaisseSyncService, 'sendEvent');

beforeEach(async () => {
  register = await freshRegister();
  // The spy outlives a single test, and its calls would pile up; one test below expects none at
  // all.
  sent.mockClear();
  addStation('BAR');
  addStation('CUISINE');
  // Switched off, so the form has no tile for it and the list finds no name for it.
  addStation('FERMÉ', { actif: false });
});
afterEach(async () => {
  // The components go before the register they read from is closed.
  cleanup();
  await register.close();
});

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const tick = (name: string) => fireEvent.click(screen.getByRole('checkbox', { name }));
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
/**
 * Read from the store itself, so the tests check what was written and not what is drawn.
 */
const familles = () => RealmService.getRealm().all('Famille').toArray();

test('a family is made, changed and deleted, and each of that is told', async () => {
  // Exists before the page is drawn, because a new family starts with the first profile in the
  // list. The test therefore expects this id without choosing anything.
  const { id: profilTaxeId } = ProfilTaxeService.createProfilTaxe({ nom: 'Normal', description: 'Normal' });
  render(<FamillesSettings />, { wrapper: AroundScreen });
  press('Ajouter');
  // Blanks alone count as no name.
  type('Libellé *', '  ');
  press('Sauvegarder');
  await screen.findByText('Le libellé est obligatoire');
  type('Libellé *', 'Fruits ');
  // BAR is ticked, unticked and ticked again: [BAR], [BAR, CUISINE], [CUISINE], [CUISINE, BAR].
  // Hence the order expected in the event.
  for (const station of ['BAR', 'CUISINE', 'BAR', 'BAR']) tick(station);
  press('Sauvegarder');
  await screen.findByText('Famille sauvegardée avec succès');
  const [famille] = familles();
  const id = famille!.id;
  // The blank after the name is kept, as only the check for an empty name trims.
  expect(famille).toMatchObject({
    libelle: 'Fruits ',
    profilTaxe: { id: profilTaxeId },
    niveauSuiteDefaut: null,
  });
  const event = { id, libelle: 'Fruits ', profilTaxeId, centresProduction: ['CUISINE', 'BAR'] };
  expect(sent.mock.lastCall).toEqual(['FAMILLE_CREATED', event]);

  // What the form doesn't offer stays.
  act(() =>
    RealmService.getRealm().write(() => {
      // Written past the form, to give the family a station that the form doesn't offer.
      famille!.centresProduction = ['FERMÉ', 'BAR'];
    }),
  );
  // FERMÉ is missing from the active stations, so its chip falls back to the text for an unknown
  // one.
  expect(screen.getByText('Centre inconnu')).toBeTruthy();
  press(/^Modifier la famille/);
  fireEvent.click(screen.getByRole('combobox'));
  fireEvent.click(await screen.findByRole('option', { name: 'Aucun profil de taxe' }));
  press('Sauvegarder');
  await screen.findByText('Aucun profil');
  // No profile is an empty string in the form and null in the event. FERMÉ is still there, though
  // the dialog never showed it.
  expect(sent.mock.lastCall).toEqual([
    'FAMILLE_UPDATED',
    { ...event, profilTaxeId: null, centresProduction: ['FERMÉ', 'BAR'] },
  ]);

  const realm = RealmService.getRealm();
  addArticle('POMME', 1);
  realm.write(() => {
    // One article in the family, so that the question before deleting has something to count.
    realm.find('Article', 'POMME')!.famille = famille!;
  });
  press(/^Modifier la famille/);
  press('Supprimer la famille');
  expect(screen.getByText(/"Fruits " \?\s+1 article utilise cette famille/)).toBeTruthy();
  press('Supprimer');
  await screen.findByText('Famille supprimée avec succès');
  // The article outlives its family and is left with none.
  expect([familles(), realm.find('Article', 'POMME')!.famille]).toEqual([[], null]);
  expect(sent.mock.lastCall).toEqual(['FAMILLE_DELETED', { id }]);
});

test('a family that is gone meanwhile is not called saved', async () => {
  // Set up before the save that fails, so that the message is caught; the length checked at the
  // end shows it came once.
  const error = expectConsole('The family vins is gone');
  const realm = RealmService.getRealm();
  realm.write(() => realm.create('Famille', { id: 'vins', libelle: 'Vins' }));
  render(<FamillesSettings />, { wrapper: AroundScreen });
  press(/^Modifier la famille/);
  // Deleted while its dialog is open. The save still carries the id, so findFamille throws instead
  // of a new family being created.
  act(() => realm.write(() => realm.delete(realm.find('Famille', 'vins')!)));
  press('Sauvegarder');
  await screen.findByText('Erreur lors de la sauvegarde');
  // The write fails before tellOthers is reached, so no event goes out either.
  expect([familles(), sent.mock.calls]).toEqual([[], []]);
  expect(error).toHaveLength(1);
});

test('while the back office manages the catalogue, no family can be opened', () => {
  const realm = RealmService.getRealm();
  realm.write(() => realm.create('Famille', { id: 'vins', libelle: 'Vins' }));
  act(() => ConfigAuthorityService.setCatalogLocked(true));
  render(<FamillesSettings />, { wrapper: AroundScreen });
  // Tries both ways into the dialog, the add button and the row.
  press('Ajouter');
  press(/^Modifier la famille/);
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(screen.getByText(/^Action désactivée/)).toBeTruthy();
  // The afterEach has no step of its own for the lock, so it is released here.
  act(() => ConfigAuthorityService.setCatalogLocked(false));
});
