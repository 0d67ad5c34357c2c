/*
 * Checks the VAT rates that are found through the records of a fresh register, from family to
 * profile to rule to tax. One test starts from an imported configuration and one from a hand-made
 * link between family and profile. Both change the data after a first lookup and expect the next
 * lookup to follow.
 */
import { expect, test } from 'vitest';
import { QL_DEFAULT_IDS } from '../../data/QL_DEFAULT_IDS';
import { RealmService } from '../../data/RealmService';
import { ProfilTaxeService } from '../../data/taxes/ProfilTaxeService';
import { TaxeService } from '../../data/taxes/TaxeService';
import { ConfigurationService } from '../../onboarding/import/ConfigurationService';
import { freshRegister } from '../../testing/freshRegister';
import { CalculTvaService } from './CalculTvaService';
import { tvaIncluse } from './tvaIncluse';

test('the VAT in a dish for 18.50 follows the country, and how the dish is eaten', async () => {
  const register = await freshRegister();
  const article = { id: 1, libelle: 'Burger', prix: 18.5, famille: 'Plats' };
  const tva = async (pays: string) => {
    await ConfigurationService.saveConfigurationToRealm({ enteteTicket: { pays }, articles: [article] });
    // The article names its family only by label, so the id that the lookup needs is read back
    // from the database.
    const { id } = RealmService.getRealm().all('Famille').first()!;
    return (['sur_place', 'emporte'] as const).map((mode) =>
      tvaIncluse(18.5, CalculTvaService.calculerTauxTva(id, mode)).toFixed(3),
    );
  };
  // On site 18.5 × 8.1 / 108.1 = 1.386, and to take away 18.5 × 2.6 / 102.6 = 0.469.
  expect(await tva('CH')).toEqual(['1.386', '0.469']);
  // Imported into the same register, so the Swiss rates must no longer apply: 18.5 × 10 / 110 =
  // 1.682 and 18.5 × 5.5 / 105.5 = 0.964.
  expect(await tva('FR')).toEqual(['1.682', '0.964']);
  await register.close();
});

test('a family without a tax profile of its own follows the one that is linked to it', async () => {
  const register = await freshRegister();
  await TaxeService.initializeDefaultTaxes('CH');
  await ProfilTaxeService.initializeDefaultProfils('CH');
  const realm = RealmService.getRealm();
  const now = new Date();
  // The test creates no family record for 'plats', so this link is the only thing that ties the id
  // to a profile.
  const link = realm.write(() =>
    realm.create('FamilleProfilTaxe', {
      id: 'lien',
      familleId: 'plats',
      profilTaxeId: QL_DEFAULT_IDS.profilNormal,
      actif: true,
      dateCreation: now,
      dateModification: now,
    }),
  );
  const taux = () =>
    Object.values(CalculTvaService.MODES_CONSOMMATION).map((mode) =>
      CalculTvaService.calculerTauxTva('plats', mode),
    );
  // No rule speaks of deliveries: the first one counts.
  expect(taux()).toEqual([8.1, 2.6, 8.1]);
  realm.write(() => {
    link.actif = false;
  });
  // The rates were remembered by the first call. Without the cache starting anew at the change of
  // the link, 8.1 and 2.6 would still come back; with no profile left, each mode gives 0.
  expect(taux()).toEqual([0, 0, 0]);
  await register.close();
});
