import { RealmService } from '../../data/RealmService';
import type { Famille, ProfilTaxe } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { readingOrder } from '../../data/store/readingOrder';
import type { ConfigurationFile } from './ConfigurationFile';

/**
 * Adds the families of the file, and those that only its articles name. The answer finds them by name. Runs
 * inside the caller's write transaction.
 */
export function writeFamilles(
  realm: ObjectStore,
  { familles, articles }: ConfigurationFile,
): ReadonlyMap<string, Famille> {
  const findProfil = findProfils(realm);
  const parNom = new Map<string, Famille>();

  for (const { nom, profilTaxe, sousFamilles } of familles ?? []) {
    const profil = findProfil(profilTaxe ?? '');
    if (!profil) {
      console.warn(
        `[ConfigurationService] Profil de taxe non reconnu "${profilTaxe ?? ''}" pour la famille "${nom}" — TVA forcée à 0%`,
      );
    }
    const famille = realm.create('Famille', {
      id: RealmService.generateUUID(),
      libelle: nom,
      profilTaxe: profil,
    });
    parNom.set(nom.trim(), famille);
    for (const sousFamille of sousFamilles ?? []) {
      realm.create('SousFamille', {
        id: RealmService.generateUUID(),
        libelle: sousFamille.nom,
        famille,
        tvaFixe: false,
      });
    }
  }

  for (const article of articles ?? []) {
    const nom = article.famille?.trim();
    if (!nom || parNom.has(nom)) continue;
    const profilTaxe = findProfil('Normal');
    parNom.set(nom, realm.create('Famille', { id: RealmService.generateUUID(), libelle: nom, profilTaxe }));
  }
  return parNom;
}

/** The same for "Taux Réduit", "taux_reduit" and "TAUX REDUIT". */
function simplified(nom: string): string {
  return readingOrder(nom)
    .replace(/[\s_]+/g, ' ')
    .trim();
}

/** Finds tax profiles by their names, however these are written. */
function findProfils(realm: ObjectStore): (nom: string) => ProfilTaxe | null {
  const profils = new Map<string, ProfilTaxe>();
  for (const profil of realm.all('ProfilTaxe')) profils.set(simplified(profil.nom), profil);
  return (nom) => profils.get(simplified(nom)) ?? null;
}
