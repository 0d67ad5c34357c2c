import type { ObjectStore } from '../../data/store/ObjectStore';
import { writeSetting } from '../../data/writeSetting';
import type { ConfigurationFile } from './ConfigurationFile';

/** Writes what receipts begin with. Runs inside the caller's write transaction. */
export function writeEntete(realm: ObjectStore, { enteteTicket: entete }: ConfigurationFile): void {
  if (!entete) return;
  const write = (cle: string, valeur: string | null | undefined, description: string, newRow = {}) =>
    writeSetting(realm, cle, valeur ?? '', { description, ...newRow });
  write('nom_entreprise', entete.nomEntreprise, "Nom de l'entreprise", { obligatoire: true });
  write('adresse_entreprise', entete.adresse, "Adresse de l'entreprise");
  write('telephone_entreprise', entete.telephone, "Téléphone de l'entreprise");
  write('message_accueil', entete.messageAccueil, "Message d'accueil sur le ticket", { categorie: 'ticket' });
  write('email_entreprise', entete.email, "Email de l'entreprise");
  write('site_web_entreprise', entete.siteWeb, "Site web de l'entreprise");
}
