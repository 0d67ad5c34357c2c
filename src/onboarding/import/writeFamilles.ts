import { RealmService } from '../../data/RealmService';
import type { Famille } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import type { ConfigurationFile } from './ConfigurationFile';
import { findProfils } from './findProfils';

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
