/*
 * Runs the tax and tax profile services against a fresh register for each test, closed again
 * afterwards. Taxes are seeded before profiles, because a seeded rule finds its tax by code. The
 * rates are then read back through a rule and its tax, so that a wrong link between the two shows
 * up as a wrong number.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { freshRegister, type TestRegister } from '../../testing/freshRegister';
import { RealmService } from '../RealmService';
import { ProfilTaxeService } from './ProfilTaxeService';
import { TaxeService } from './TaxeService';

/**
 * These can be taken off the object because none of them uses `this`.
 */
const { getAllProfils, getReglesByProfil, getRegleByProfilAndCondition } = ProfilTaxeService;

let register: TestRegister;
beforeEach(async () => {
  register = await freshRegister();
});
afterEach(() => register.close());

/**
 * Goes from the rule to its tax and on to the rate; undefined when no rule or no tax is found.
 */
const taux = (profilId: string, condition: string) =>
  TaxeService.getTaxeById(getRegleByProfilAndCondition(profilId, condition)?.taxeId ?? '')?.taux;

test.each([
  ['CH', 4, 5, 8.1, 2.6],
  ['FR', 5, 6, 10, 5.5],
  ['DE', 4, 5, 8.1, 2.6],
])('the taxes of %s', async (pays, taxes, profils, dineIn, takeAway) => {
  // The second round must add nothing, or the counts below would double.
  for (let times = 0; times < 2; times++) {
    await TaxeService.initializeDefaultTaxes(pays);
    await ProfilTaxeService.initializeDefaultProfils(pays);
  }
  expect([TaxeService.getAllTaxes().length, getAllProfils().length]).toEqual([taxes, profils]);
  expect([taux('profil-normal', 'sur_place'), taux('profil-normal', 'emporte')]).toEqual([dineIn, takeAway]);
  expect(getRegleByProfilAndCondition('profil-normal', 'tous')).toBeNull();
  // The normal profile has two rules, so Switzerland ends up with six rules on five profiles.
  expect(RealmService.getRealm().all('ProfilTaxeRegle').count()).toBe(profils + 1);
});

test('a rule whose tax is missing is left out', async () => {
  await TaxeService.initializeDefaultTaxes('CH');
  await ProfilTaxeService.initializeDefaultProfils('FR');
  expect(taux('profil-normal', 'sur_place')).toBeUndefined();
  // The French rule finds a Swiss tax with the same code, so the rate is 2.6 and not the French
  // 5.5.
  expect(taux('profil-normal', 'emporte')).toBe(2.6);
  expect(taux('profil-alcool', 'tous')).toBe(8.1);
  expect(getReglesByProfil('profil-taux-particulier')).toEqual([]);
});

test('taxes and profiles are edited, and a profile takes its rules and links along', () => {
  const taxe = TaxeService.createTaxe({ code: 'A', libelle: 'Ancien', taux: 7.7 });
  // An empty label keeps the old one, while a rate of 0 is a real value and replaces 7.7.
  expect(TaxeService.updateTaxe(taxe.id, { libelle: '', taux: 0 })).toMatchObject({
    libelle: 'Ancien',
    taux: 0,
    actif: true,
  });
  expect(TaxeService.updateTaxe('none', { taux: 1 })).toBeNull();

  const realm = RealmService.getRealm();
  const now = new Date();
  const [gone, kept] = ['gone', 'kept'].map((nom) => {
    const profil = ProfilTaxeService.createProfilTaxe({ nom, description: '' });
    // Added in reverse, so that the order read back below can only come from `ordre`.
    ProfilTaxeService.addRegleToProfil(profil.id, taxe.id, 'emporte', 2);
    ProfilTaxeService.addRegleToProfil(profil.id, taxe.id, 'sur_place', 1);
    realm.write(() =>
      realm.create('FamilleProfilTaxe', {
        id: nom,
        familleId: 'f',
        profilTaxeId: profil.id,
        actif: true,
        dateCreation: now,
        dateModification: now,
      }),
    );
    return profil;
  });
  expect(ProfilTaxeService.deleteProfilTaxe(gone!.id)).toBe(true);
  expect(ProfilTaxeService.deleteProfilTaxe(gone!.id)).toBe(false);
  expect(getReglesByProfil(gone!.id)).toEqual([]);
  expect(getReglesByProfil(kept!.id).map((regle) => regle.condition)).toEqual(['sur_place', 'emporte']);
  expect([...realm.all('FamilleProfilTaxe')].map((link) => link.id)).toEqual(['kept']);
});
