import { ConfigurationManagerService } from '../../data/ConfigurationManagerService';
import { initializeTipModes, modesDeVente } from '../../data/payment_modes/seedModes';
import { RealmService } from '../../data/RealmService';
import { seedConfigurations } from '../../data/seedConfigurations';
import type { ObjectStore } from '../../data/store/ObjectStore';
import type { NewRecord } from '../../data/store/Stored';
import { seedProfils } from '../../data/taxes/seedProfils';
import { seedTaxes } from '../../data/taxes/seedTaxes';
import { defaultAccess } from '../../operators/defaultAccess';
import { hasManager } from '../../operators/hasManager';
import { UserInitializationService } from '../../operators/UserInitializationService';
import type { ConfigurationFile } from './ConfigurationFile';
import { dropUnusedForeignTaxes } from './dropUnusedForeignTaxes';
import { emptyRegister } from './emptyRegister';
import { writeArticles } from './writeArticles';
import { writeEcrans } from './writeEcrans';
import { writeEntete } from './writeEntete';
import { writePaysDuFichier } from './writePaysDuFichier';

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
