// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { CalculTvaService } from '../../cart/vat/CalculTvaService';
import { RealmService } from '../../data/RealmService';
import { ProfilTaxeService } from '../../data/taxes/ProfilTaxeService';
import { TaxeService } from '../../data/taxes/TaxeService';
import { AroundScreen } from '../../testing/AroundScreen';
import { expectConsole } from '../../testing/expectConsole';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { ProfilsTaxeSettings } from './ProfilsTaxeSettings';
import { TaxesSettings } from './TaxesSettings';
import { TVASettings } from './TVASettings';

/**
 * Replaced before each test, so no test sees the taxes or profiles that another one has changed.
 */
let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
  // The taxes come first because the rules of the profiles refer to them by id.
  await TaxeService.initializeDefaultTaxes();
  await ProfilTaxeService.initializeDefaultProfils();
});
afterEach(async () => {
  // Unmounts the pages before the store beneath them is closed.
  cleanup();
  await register.close();
});

/**
 * Takes the last match in the document, which is the one in the topmost dialog when the page
 * behind has a button of the same name. Without any match the query itself fails.
 */
const press = (name: string | RegExp) => fireEvent.click(screen.getAllByRole('button', { name }).at(-1)!);
const type = (label: string | RegExp, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
/**
 * The options appear only after the field has been opened, so the second step waits for them.
 */
async function choose(field: string, option: string) {
  fireEvent.click(screen.getByRole('combobox', { name: field }));
  fireEvent.click(await screen.findByRole('option', { name: option }));
}
/**
 * Gives the pair of rates for eating in and taking away, in this order: [8.1, 2.6] for a family of
 * dishes.
 */
const rates = (famille: string) =>
  (['sur_place', 'emporte'] as const).map((mode) => CalculTvaService.calculerTauxTva(famille, mode));

test('the Swiss rates replace all others once that is wanted, and every family keeps its rates', () => {
  const realm = RealmService.getRealm();
  // A profile whose name the Swiss ones don't have, but whose rates equal those of one of them, so
  // only the comparison by rates can find its successor.
  const { id: alcool } = ProfilTaxeService.createProfilTaxe({ nom: 'Alcool', description: 'Alcool' });
  ProfilTaxeService.addRegleToProfil(alcool, TaxeService.getTaxeByCode('TAUX_PLEIN')!.id, 'tous');
  const now = new Date();
  // Each family stands for one case: "plats" has a profile with a Swiss namesake, "vins" one that
  // matches by rates only, "divers" has none, and "bières" is tied to its profile by a separate
  // link record.
  realm.write(() => {
    const profil = (nom: string) => realm.all('ProfilTaxe').where({ nom }).first();
    realm.create('Famille', { id: 'plats', libelle: 'Plats', profilTaxe: profil('Normal') });
    realm.create('Famille', { id: 'vins', libelle: 'Vins', profilTaxe: profil('Alcool') });
    realm.create('Famille', { id: 'divers', libelle: 'Divers' });
    realm.create('Famille', { id: 'bières', libelle: 'Bières' });
    realm.create('FamilleProfilTaxe', {
      id: 'link',
      familleId: 'bières',
      profilTaxeId: alcool,
      actif: true,
      dateCreation: now,
      dateModification: now,
    });
  });
  render(<TVASettings onNavigateToTaxes={() => {}} onNavigateToProfilsTaxe={() => {}} />, {
    wrapper: AroundScreen,
  });
  press('Initialiser les données par défaut');
  press('Annuler');
  // Cancelling has to leave the old profile in place; the replacement would have deleted its id.
  expect(ProfilTaxeService.getProfilById(alcool)).not.toBeNull();
  press('Initialiser les données par défaut');
  press('Remplacer');
  expect(screen.getByText('Données par défaut initialisées avec succès')).toBeTruthy();

  expect(TaxeService.getAllTaxes().map(({ taux }) => taux)).toEqual([8.1, 2.6, 3.8, 0]);
  // The count of five shows that "Alcool" has gone and wasn't kept beside the new profiles.
  expect([ProfilTaxeService.getAllProfils().length, realm.all('ProfilTaxeRegle').count()]).toEqual([5, 6]);
  expect(['plats', 'vins', 'bières', 'divers'].map(rates)).toEqual([
    [8.1, 2.6],
    [8.1, 8.1],
    [8.1, 8.1],
    [0, 0],
  ]);
  // Equal rates alone wouldn't show which way was taken. "Normal" was found by name, while
  // "Alcool", with "8.1 8.1", went to "Taux Plein", both for the family's own field and for the
  // link.
  const names = ['plats', 'vins', 'bières', 'divers'].map(
    (famille) => CalculTvaService.getProfilByFamille(famille)?.nom,
  );
  expect(names).toEqual(['Normal', 'Taux Plein', 'Taux Plein', undefined]);
});

test('a rate is read as it is typed, and an edit keeps its code and its accounting reference', () => {
  const { id } = TaxeService.getTaxeByCode('TAUX_REDUIT')!;
  // The dialog has no field for this reference, so it survives the edit only if saving leaves the
  // other fields untouched.
  TaxeService.updateTaxe(id, { referenceComptable: '2201' });
  render(<TaxesSettings />, { wrapper: AroundScreen });
  press('Nouvelle taxe');
  type('Libellé *', 'Écotaxe 1');
  // Neither attempt may close the dialog, as the test goes on typing in it.
  for (const wrong of ['', 'abc']) {
    type('Taux (%) *', wrong);
    press('Enregistrer');
  }
  expect(screen.getAllByText('Le taux doit être un nombre valide').length).toBeGreaterThan(0);
  type('Taux (%) *', '0,5');
  press('Enregistrer');
  expect(screen.queryByRole('dialog')).toBeNull();
  // The place is 5 because the four seeded taxes are counted first.
  expect(TaxeService.getAllTaxes().at(-1)).toMatchObject({
    code: '_COTAXE_1',
    taux: 0.5,
    ordre: 5,
    actif: true,
  });

  press('Modifier la taxe : Taux Réduit');
  type('Libellé *', 'Réduit');
  type('Taux (%) *', '2,7');
  press('Enregistrer');
  // The row shows the new rate without the page being rendered again by the test, so the list
  // follows the store.
  expect(screen.getByText('2.7%')).toBeTruthy();
  // The label is now "Réduit", yet the code still comes from the seeded tax.
  expect(TaxeService.getTaxeById(id)).toMatchObject({
    code: 'TAUX_REDUIT',
    ordre: 2,
    referenceComptable: '2201',
  });
});

test('a profile chooses its rate by its rules, which are stored at once', async () => {
  render(<ProfilsTaxeSettings />, { wrapper: AroundScreen });
  press('Modifier le profil : Taux Plein');
  press('Ajouter une règle');
  // No tax is chosen yet, so this is refused and the rule dialog stays open for the choices below.
  press('Ajouter');
  expect(screen.getByText('Veuillez sélectionner une taxe')).toBeTruthy();
  await choose('Taxe *', 'Taux Réduit (2.6%)');
  await choose('Profil de commande *', 'À emporter');
  press('Ajouter');
  // The profile's own dialog hasn't been saved at this point, so what is found now was stored by
  // the rule dialog alone.
  const { id } = ProfilTaxeService.getProfilByNom('Taux Plein')!;
  const stored = () =>
    ProfilTaxeService.getReglesByProfil(id).map(({ condition, ordre }) => `${condition} ${ordre}`);
  expect(stored()).toEqual(['tous 1', 'emporte 2']);
  // The rule for taking away wins over the one for all orders, although it comes second.
  expect(CalculTvaService.tauxDuProfil(id, 'emporte')).toBe(2.6);

  fireEvent.click(screen.getAllByRole('button', { name: 'Supprimer la règle' })[0]!);
  // Closes the profile's dialog without saving, and the deletion still stands: cancelling takes
  // back the texts, not the rules.
  press('Annuler');
  expect([stored(), screen.queryByRole('dialog')]).toEqual([['emporte 2'], null]);
});

test('a new profile is stored with its first rule, and once', async () => {
  render(<ProfilsTaxeSettings />, { wrapper: AroundScreen });
  const count = ProfilTaxeService.getAllProfils().length;
  press('Nouveau Profil');
  // With no name typed, even the rule dialog is held back, and the message about the name appears
  // instead.
  press('Ajouter une règle');
  expect(screen.getByText('Le nom est obligatoire')).toBeTruthy();
  type('Nom *', 'Livres');
  type('Description *', 'Livres et journaux');
  // The texts are complete now, but a profile without a rule isn't stored.
  press('Sauvegarder');
  expect(screen.getByText(/^Ajoutez une règle de taxe/)).toBeTruthy();
  press('Ajouter une règle');
  await choose('Taxe *', 'Taux Réduit (2.6%)');
  // This stores both the profile, still called "Livres", and its rule; the profile's dialog stays
  // open.
  press('Ajouter');
  // Renaming after that first store shows that the final save updates the same record.
  type('Nom *', 'Presse');
  press('Sauvegarder');
  const { id } = ProfilTaxeService.getProfilByNom('Presse')!;
  expect(CalculTvaService.tauxDuProfil(id, 'sur_place')).toBe(2.6);
  // One more than before, not two, so "Livres" wasn't left behind next to "Presse".
  expect(ProfilTaxeService.getAllProfils()).toHaveLength(count + 1);
});

test('what was deleted meanwhile is not called saved', () => {
  const error = expectConsole('The tax taxe-TAUX_PLEIN is gone');
  render(<TaxesSettings />, { wrapper: AroundScreen });
  press('Modifier la taxe : Taux Plein');
  // Deleted behind the open dialog, which still holds its copy. The update then finds nothing, and
  // the thrown error becomes the failure text and one line on the console.
  TaxeService.deleteTaxe(TaxeService.getTaxeByCode('TAUX_PLEIN')!.id);
  press('Enregistrer');
  expect(screen.getByText('Erreur lors de la sauvegarde')).toBeTruthy();
  expect(error).toHaveLength(1);
});
