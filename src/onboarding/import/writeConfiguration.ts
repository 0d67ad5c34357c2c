import { cleanBarcodes } from '../../catalogue/cleanBarcodes';
import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { PACKS_FISCAUX, type PackFiscal } from '../../data/PACKS_FISCAUX';
import { initializeTipModes, modesDeVente } from '../../data/payment_modes/seedModes';
import { RealmService } from '../../data/RealmService';
import type { Article } from '../../data/records';
import { schemas } from '../../data/schema/schemas';
import { seedConfigurations } from '../../data/seedConfigurations';
import type { ObjectStore } from '../../data/store/ObjectStore';
import type { NewRecord } from '../../data/store/Stored';
import { packFiscal } from '../../data/taxes/packFiscal';
import { seedProfils } from '../../data/taxes/seedProfils';
import { seedTaxes } from '../../data/taxes/seedTaxes';
import { defaultAccess } from '../../operators/defaultAccess';
import { hasManager } from '../../operators/hasManager';
import { UserInitializationService } from '../../operators/UserInitializationService';
import type { ConfigurationFile } from './ConfigurationFile';
import { writeEcrans } from './writeEcrans';
import { writeEntete } from './writeEntete';
import { writeFamilles } from './writeFamilles';
import { writePaysDuFichier } from './writePaysDuFichier';
import { writeTva } from './writeTva';

type Manner = {
  /** For a new register: the country that was chosen before counts, and a manager is added. */
  readonly isNew: boolean;
  readonly isEmptied: boolean;
  readonly isCodeCaisseKept: boolean;
};

const KEPT_WHEN_NEW = ['pays', 'devise_defaut', 'tva_entreprise'];

/** Programs the register with the file, and lists the buttons. Runs inside the caller's write transaction. */
export function writeConfiguration(
  realm: ObjectStore,
  file: ConfigurationFile,
  { isNew, isEmptied, isCodeCaisseKept }: Manner,
): NewRecord<'BoutonEcran'>[] {
  const chosen = ConfigurationManagerService.getConfiguration('pays');
  const named = file.enteteTicket?.pays;
  const pays = (isNew ? chosen || named : named || chosen) || 'CH';

  if (isEmptied) {
    emptyRegister(realm, [...(isNew ? KEPT_WHEN_NEW : []), ...(isCodeCaisseKept ? ['code_caisse'] : [])]);
  }
  dropUnusedForeignTaxes(realm, pays);
  seedTaxes(realm, pays);
  seedProfils(realm, pays);
  defaultAccess.seed(realm);
  seedConfigurations(realm);

  writePaysDuFichier(realm, pays, file, isNew);
  writeEntete(realm, file);
  for (const mode of modesDeVente()) realm.createOrUpdate('ModePaiement', mode);
  initializeTipModes(RealmService);
  if (!isNew) writeUtilisateurs(realm, file);
  // A file may bring nobody who could let the others in.
  if (isNew || !hasManager(realm)) UserInitializationService.createMinimalAdminUser();
  return writeEcrans(realm, file, writeArticles(realm, file));
}

function writeUtilisateurs(realm: ObjectStore, { utilisateurs }: ConfigurationFile): void {
  const dateCreation = new Date();
  for (const { nom, prenom, pin, role } of utilisateurs ?? []) {
    realm.create('Utilisateur', {
      id: RealmService.generateUUID(),
      nom,
      prenom: prenom ?? '',
      pin,
      groupeId: role,
      actif: true,
      dateCreation,
    });
  }
}

/**
 * Makes room for the taxes of this country: those that the register was given for another one go, as long as
 * nobody has changed them or put a family under them. Runs inside the caller's write transaction.
 */
function dropUnusedForeignTaxes(realm: ObjectStore, pays: string): void {
  if (realm.all('Famille').exists()) return;
  const stored = new Map(
    realm
      .all('Taxe')
      .toArray()
      .map(({ code, taux }) => [code, taux]),
  );
  const isStored = ({ taxes }: PackFiscal) =>
    taxes.length === stored.size && taxes.every(({ code, taux }) => stored.get(code) === taux);
  const own = packFiscal(pays);
  if (Object.values(PACKS_FISCAUX).some((pack) => pack !== own && isStored(pack))) {
    realm.deleteAll('Taxe', 'ProfilTaxe', 'ProfilTaxeRegle', 'FamilleProfilTaxe');
  }
}

/**
 * Deletes every record but the settings with these keys, and with the default currency all exchange rates, which
 * are relative to it. Runs inside the caller's write transaction.
 */
function emptyRegister(realm: ObjectStore, kept: readonly string[]): void {
  const spared = kept.includes('devise_defaut') ? ['Configuration', 'Devise'] : ['Configuration'];
  realm.deleteAll(...schemas.map(({ name }) => name).filter((name) => !spared.includes(name)));
  realm.delete(
    realm
      .all('Configuration')
      .toArray()
      .filter(({ cle }) => !kept.includes(cle)),
  );
}

/**
 * Adds the articles of the file with their families and VAT; the answer is in the file's order. Runs inside the
 * caller's write transaction.
 */
function writeArticles(realm: ObjectStore, file: ConfigurationFile): Article[] {
  const tva = writeTva(realm, file);
  const familles = writeFamilles(realm, file);
  const now = new Date();
  return (file.articles ?? []).map((article) =>
    realm.create('Article', {
      id: RealmService.generateUUID(),
      libelle: article.libelle,
      code: article.code || String(article.id),
      prix: article.prix,
      prixSurPlace: article.prixSurPlace,
      prixEmporte: article.prixEmporte,
      prixType: article.prixType || 'unique',
      typeArticle: article.typeArticle || 'normal',
      famille: familles.get(article.famille?.trim() ?? ''),
      tva: tva.get(article.tva ?? '') ?? tva.get('taux1'),
      actif: article.actif !== false,
      stock: article.stock,
      image: article.image || null,
      codesBarre: cleanBarcodes(article.codesBarre ?? []),
      dateCreation: article.dateCreation ? new Date(article.dateCreation) : now,
    }),
  );
}
