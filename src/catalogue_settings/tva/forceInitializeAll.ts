import { CalculTvaService } from '../../cart/vat/CalculTvaService';
import { PACKS_FISCAUX } from '../../data/PACKS_FISCAUX';
import { RealmService } from '../../data/RealmService';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { createProfils } from '../../data/taxes/seedProfils';
import { createTaxes } from '../../data/taxes/seedTaxes';

const generateSimpleId = () => `${Date.now()}-${Math.random().toString(36).slice(2, 11)}`;

/** Every profile with the rates that it gives here and to take away. */
function profilsWithRates(realm: ObjectStore) {
  return Array.from(realm.all('ProfilTaxe').sortBy('ordre'), ({ id, nom }) => ({
    id,
    nom,
    rates: `${CalculTvaService.tauxDuProfil(id, 'sur_place')} ${CalculTvaService.tauxDuProfil(id, 'emporte')}`,
  }));
}

/**
 * Replaces all taxes and tax profiles by the Swiss ones, in whatever country. Each family keeps its rates where that
 * can be: it goes to the new profile of the same name, else to the one with the same rates, else to the first.
 */
export function forceInitializeAll(): void {
  const realm = RealmService.getRealm();
  realm.write(() => {
    const before = profilsWithRates(realm);
    const familles = Array.from(
      realm.all('Famille'),
      (famille) => [famille, famille.profilTaxe?.id] as const,
    );
    for (const type of ['ProfilTaxeRegle', 'ProfilTaxe', 'Taxe'] as const) realm.delete(realm.all(type));
    createTaxes(realm, PACKS_FISCAUX.CH, generateSimpleId);
    createProfils(realm, PACKS_FISCAUX.CH, generateSimpleId);

    const now = profilsWithRates(realm);
    const successors = new Map(
      before.map(({ id, nom, rates }) => {
        const successor =
          now.find((profil) => profil.nom === nom) ?? now.find((profil) => profil.rates === rates) ?? now[0]!;
        return [id, successor.id];
      }),
    );
    for (const [famille, former = ''] of familles)
      famille.profilTaxe = realm.find('ProfilTaxe', successors.get(former) ?? '');
    for (const link of realm.all('FamilleProfilTaxe').toArray())
      link.profilTaxeId = successors.get(link.profilTaxeId) ?? link.profilTaxeId;
  });
}
