import type { ProfilTaxe } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { readingOrder } from '../../data/store/readingOrder';

/** The same for "Taux Réduit", "taux_reduit" and "TAUX REDUIT". */
function simplified(nom: string): string {
  return readingOrder(nom)
    .replace(/[\s_]+/g, ' ')
    .trim();
}

/** Finds tax profiles by their names, however these are written. */
export function findProfils(realm: ObjectStore): (nom: string) => ProfilTaxe | null {
  const profils = new Map<string, ProfilTaxe>();
  for (const profil of realm.all('ProfilTaxe')) profils.set(simplified(profil.nom), profil);
  return (nom) => profils.get(simplified(nom)) ?? null;
}
