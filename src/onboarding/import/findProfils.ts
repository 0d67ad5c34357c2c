import type { ProfilTaxe } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';

/** The same for "Taux Réduit", "taux_reduit" and "TAUX REDUIT". */
function simplified(nom: string): string {
  return nom
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[\s_]+/g, ' ')
    .trim()
    .toUpperCase();
}

/** Finds tax profiles by their names, however these are written. */
export function findProfils(realm: ObjectStore): (nom: string) => ProfilTaxe | null {
  const profils = new Map<string, ProfilTaxe>();
  for (const profil of realm.all('ProfilTaxe')) profils.set(simplified(profil.nom), profil);
  return (nom) => profils.get(simplified(nom)) ?? null;
}
