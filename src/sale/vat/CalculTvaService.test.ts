/*
 * Checks the VAT contained in a price against fixed amounts, for two countries and two ways of
 * eating.
 */
import { expect, test } from 'vitest';
import { ConfigurationService } from '../../data/import/ConfigurationService';
import { RealmService } from '../../data/RealmService';
import { freshRegister } from '../../testing/freshRegister';
import { CalculTvaService } from './CalculTvaService';
import { tvaIncluse } from './tvaIncluse';

test('the VAT in a dish for 18.50 follows the country, and how the dish is eaten', async () => {
  const register = await freshRegister();
  const article = { id: 1, libelle: 'Burger', prix: 18.5, famille: 'Plats' };
  // The configuration is saved anew for each country, and the family's id is read after that,
  // since the rate is looked up by family.
  const tva = async (pays: string) => {
    await ConfigurationService.saveConfigurationToRealm({ enteteTicket: { pays }, articles: [article] });
    const { id } = RealmService.getRealm().all('Famille').first()!;
    return (['sur_place', 'emporte'] as const).map((mode) =>
      tvaIncluse(18.5, CalculTvaService.calculerTauxTva(id, mode)).toFixed(3),
    );
  };
  // The tax is part of the price: at 8.1 % it is 18.5 × 8.1 / 108.1 = 1.386, and at 2.6 % it is
  // 18.5 × 2.6 / 102.6 = 0.469.
  expect(await tva('CH')).toEqual(['1.386', '0.469']);
  expect(await tva('FR')).toEqual(['1.682', '0.964']);
  await register.close();
});
