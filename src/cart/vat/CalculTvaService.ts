import { answerOr } from '../../data/answerOr';
import { RealmService } from '../../data/RealmService';
import type { ProfilTaxe } from '../../data/records';
import { remembered } from '../../data/remembered';
import { ProfilTaxeService } from '../../data/taxes/ProfilTaxeService';

const MODES_CONSOMMATION = { SUR_PLACE: 'sur_place', EMPORTE: 'emporte', LIVRAISON: 'livraison' } as const;

export type ModeConsommation = (typeof MODES_CONSOMMATION)[keyof typeof MODES_CONSOMMATION];

/** The rates found so far, by family and mode; begun anew when anything changes that they depend on. */
const rates = remembered(
  ['Taxe', 'ProfilTaxe', 'ProfilTaxeRegle', 'FamilleProfilTaxe', 'Famille'],
  () => new Map<string, number>(),
);

function findTaux(familleId: string, mode: ModeConsommation): number {
  const profil = CalculTvaService.getProfilByFamille(familleId);
  return profil ? CalculTvaService.tauxDuProfil(profil.id, mode) : 0;
}

/** Which rate of VAT the articles of a family carry, by the way in which they are consumed. */
export const CalculTvaService = {
  MODES_CONSOMMATION,

  /** In percent; 0 for a family without a tax profile. */
  calculerTauxTva(familleId: string, mode: ModeConsommation = 'sur_place'): number {
    return answerOr(0, 'Erreur lors du calcul du taux de TVA:', () => {
      const known = rates();
      const key = `${familleId}:${mode}`;
      const taux = known.get(key) ?? findTaux(familleId, mode);
      known.set(key, taux);
      return taux;
    });
  },

  /** What a tax profile makes of it, in percent. */
  tauxDuProfil(profilId: string, mode: ModeConsommation): number {
    const realm = RealmService.getReadable();
    const regles = realm.all('ProfilTaxeRegle').where({ profilId, actif: true }).toArray();
    const regle =
      regles.find(({ condition }) => condition === mode) ??
      regles.find(({ condition }) => condition === 'tous') ??
      regles[0];
    return (regle && realm.find('Taxe', regle.taxeId)?.taux) ?? 0;
  },

  /** The family's own profile, else the one that is linked to it. */
  getProfilByFamille(familleId: string): ProfilTaxe | null {
    return answerOr(null, 'Erreur lors de la récupération du profil par famille:', () => {
      const realm = RealmService.getReadable();
      const own = realm.find('Famille', familleId)?.profilTaxe;
      if (own) return own;
      const lien = realm.all('FamilleProfilTaxe').where({ familleId, actif: true }).first();
      return lien && ProfilTaxeService.getProfilById(lien.profilTaxeId);
    });
  },

  invalidateCache(): void {
    rates.forget();
  },
};
