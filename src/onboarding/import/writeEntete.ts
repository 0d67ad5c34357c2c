/*
 * Copies the receipt header of the file into the settings, one setting for each field.
 */
import { filingOf } from '../../data/settings/SETTINGS';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { writeSetting } from '../../data/writeSetting';
import type { ConfigurationFile } from './ConfigurationFile';

/** Writes what receipts begin with. Runs inside the caller's write transaction. */
export function writeEntete(realm: ObjectStore, { enteteTicket: entete }: ConfigurationFile): void {
  // Without a header in the file, the stored settings stay as they are.
  if (!entete) return;
  const values = {
    nom_entreprise: entete.nomEntreprise,
    adresse_entreprise: entete.adresse,
    telephone_entreprise: entete.telephone,
    message_accueil: entete.messageAccueil,
    email_entreprise: entete.email,
    site_web_entreprise: entete.siteWeb,
  };
  // A field missing from a header that is present is written as an empty text, which replaces the
  // earlier value.
  for (const cle of Object.keys(values) as (keyof typeof values)[]) {
    writeSetting(realm, cle, values[cle] ?? '', filingOf(cle));
  }
}
