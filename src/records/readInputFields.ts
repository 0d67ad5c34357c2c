/*
 * Brings raw records into the shape in which their type is stored: other spellings are renamed,
 * ids take the place of links, and gaps are filled from the store. A reader is picked by type name
 * and answers the record itself or a new object, leaving its input unchanged. The one for
 * `GroupeUtilisateur` also writes to the store.
 */
import type { ObjectStore } from '../data/store/ObjectStore';
import { PIN } from '../operators/PIN';
import { UNREADABLE_PIN } from '../operators/UNREADABLE_PIN';
import { decryptPinPayload } from './decryptPinPayload';
import { idOf } from './idOf';

export type InputRecord = Readonly<Record<string, unknown>>;

type Reader = (record: InputRecord, realm: ObjectStore, organizationId: string | null) => InputRecord;

const isBlank = (value: unknown) => value === undefined || value === null || String(value).trim() === '';

/** By type, what a record may say in fields of its own: written into those that are stored. */
export const readInputFields: Readonly<Record<string, Reader>> = {
  // `??` turns to the other spelling only for null or a missing value, so a total of 0 stays.
  Ticket: (record) => ({
    ...record,
    totalHT: record.totalHT ?? record.totalHt,
    totalTVA: record.totalTVA ?? record.totalTva,
    totalTTC: record.totalTTC ?? record.totalTtc,
  }),

  // An empty `articleId` means no article, not one with an empty id.
  LigneTicket: (record) => ({
    ...record,
    ticket: record.ticket ?? record.ticketId,
    article: record.article ?? (record.articleId || record.article),
    tauxTVA: record.tauxTVA ?? record.tauxTva,
    montantTVA: record.montantTVA ?? record.montantTva,
  }),

  PaiementTicket(record, realm) {
    const ticket = record.ticket ?? record.ticketId;
    // The ticket has to be stored before its payments, or they get the current time.
    const date = record.date ?? realm.find('Ticket', String(idOf(ticket)))?.dateCreation ?? new Date();
    return { ...record, ticket, date };
  },

  Article(record) {
    // A filled link wins over the id, and a record with neither stays untouched, so that the
    // stored link does too.
    if (!isBlank(record.groupeOptions) || !('groupeOptionsId' in record)) return record;
    const { groupeOptionsId } = record;
    return { ...record, groupeOptions: isBlank(groupeOptionsId) ? null : String(groupeOptionsId).trim() };
  },

  /** Rights hang on `groupeId`, the rest on the link. */
  Utilisateur(record, realm, organizationId) {
    const { pinEncrypted, groupeId, groupe, ...rest } = record;
    const fields: Record<string, unknown> = rest;
    if (groupeId !== undefined) {
      // A blank id clears both members, whatever `groupe` says.
      const isNone = isBlank(groupeId);
      fields.groupeId = isNone ? null : groupeId;
      fields.groupe = isNone ? null : isBlank(groupe) ? groupeId : groupe;
    } else if (groupe !== undefined) {
      fields.groupeId = isBlank(groupe) ? null : idOf(groupe);
      fields.groupe = isBlank(groupe) ? null : groupe;
    }
    if (pinEncrypted && organizationId !== null) {
      const pin = decryptPinPayload(organizationId, pinEncrypted);
      // An unreadable PIN keeps the stored one; if that is missing or empty, the marker is set.
      const stored = realm.find('Utilisateur', String(record.id))?.pin;
      // An operator without a PIN logs in with a tap.
      fields.pin = pin && PIN.test(pin) ? pin : stored || UNREADABLE_PIN;
    }
    return fields;
  },

  GroupeUtilisateur(record, realm) {
    const { permissionIds, permissions } = record;
    if (!Array.isArray(permissionIds)) return record;
    if (permissionIds.length === 0) return { ...record, permissions: permissions ?? [] };
    const codes = permissionIds.map(String);
    // Permissions must exist before the group can link to them.
    for (const code of codes) if (!realm.find('Permission', code)) createPermission(realm, code);
    return {
      ...record,
      permissions: Array.isArray(permissions) && permissions.length > 0 ? permissions : codes,
    };
  },
};

function createPermission(realm: ObjectStore, code: string): void {
  const categorie = code.startsWith('VENTE_')
    ? 'VENTE'
    : code.startsWith('ARTICLES_')
      ? 'GESTION'
      : 'ADMINISTRATION';
  realm.create('Permission', { id: code, nom: code, categorie, actif: true, dateCreation: new Date() });
}
