import { logFailure } from '../data/logFailure';
import { type TypeName, types } from '../data/schema/schemas';
import { both, isNot, oneOf } from '../data/store/conditions';
import type { ObjectStore, Query } from '../data/store/ObjectStore';
import type { PlainRecord } from '../platform/PlainReading';
import { EXPORT_TABLES } from './EXPORT_TABLES';

/** Plain records by the name of their type in lower case. */
export type ExportedTables = Record<string, PlainRecord[]>;

/** One ticket as the back office receives it. */
export type TicketSnapshot = {
  readonly version: '1.0';
  readonly exportedAt: string;
  readonly data: ExportedTables;
};

/** Without `data` and ids there is nothing to send. */
export type UnsentTickets =
  | { readonly data: ExportedTables; readonly ticketIds: readonly string[] }
  | (ExportedTables & { readonly data?: undefined; readonly ticketIds?: undefined });

type Options = {
  /** Of tickets, lines, payments and options only those of this ticket; with a list of types only. */
  readonly singleTicketId?: string;
};

const SNAPSHOT = ['Ticket', 'LigneTicket', 'PaiementTicket', 'ModePaiement', 'SousArticle'] as const;

const isStored = (table: string): table is TypeName => Object.hasOwn(types, table);

/** Throws when something can't be read: whoever receives an export takes what it lacks for deleted. */
export function exportAllData(
  realm: ObjectStore,
  tables: readonly string[] | null = null,
  { singleTicketId }: Options = {},
): ExportedTables {
  return logFailure("Erreur lors de l'export des données:", () => {
    const chosen = tables && singleTicketId !== undefined ? recordsOfTicket(realm, singleTicketId) : {};
    const exported: ExportedTables = {};
    for (const table of tables ?? EXPORT_TABLES) {
      if (!isStored(table)) console.warn("Impossible d'exporter", table);
      exported[table.toLowerCase()] = isStored(table) ? (chosen[table] ?? realm.all(table)).toPlain() : [];
    }
    return exported;
  });
}

function recordsOfTicket(realm: ObjectStore, id: string): { [N in TypeName]?: Pick<Query<N>, 'toPlain'> } {
  return {
    Ticket: realm.all('Ticket').where({ id }),
    LigneTicket: realm.all('LigneTicket').where({ ticket: { id } }),
    PaiementTicket: realm.all('PaiementTicket').where({ ticket: { id } }),
    SousArticle: realm.all('SousArticle').where({ ligneTicket: { ticket: { id } } }),
  };
}

const unsent = (realm: ObjectStore) =>
  realm
    .all('Ticket')
    .whereAny([{ exporte: false }, { exporte: null }])
    .where({ codecaisse: both(isNot(0), isNot(null)) });

/** The final tickets that the cloud backup doesn't have, oldest first. */
export const unsentTicketIds = (realm: ObjectStore): Promise<string[]> => unsent(realm).ids();

/** The same tickets with their lines and payments; only some of them if these are given. */
export function exportIncrementalTickets(realm: ObjectStore, among?: readonly string[]): UnsentTickets {
  return logFailure('Erreur exportIncrementalTickets:', (): UnsentTickets => {
    const modepaiement = realm.all('ModePaiement').toPlain();
    const wanted = among ? unsent(realm).where({ id: oneOf(among) }) : unsent(realm);
    const tickets = wanted.toArray();
    if (tickets.length === 0) return { ticket: [], ligneticket: [], paiementticket: [], modepaiement };
    const ofThese = { ticket: oneOf(tickets) };
    return {
      data: {
        ticket: wanted.toPlain(),
        ligneticket: realm.all('LigneTicket').where(ofThese).toPlain(),
        paiementticket: realm.all('PaiementTicket').where(ofThese).toPlain(),
        modepaiement,
      },
      ticketIds: tickets.map(({ id }) => id),
    };
  });
}

export function exportTicketSnapshotForSorvak(realm: ObjectStore, ticketId: string): TicketSnapshot | null {
  if (!realm.find('Ticket', ticketId)) return null;
  return {
    version: '1.0',
    exportedAt: new Date().toISOString(),
    data: exportAllData(realm, SNAPSHOT, { singleTicketId: ticketId }),
  };
}

export function exportConfigData(realm: ObjectStore): { readonly data: ExportedTables } {
  return { data: exportAllData(realm, ['Article', 'ModePaiement']) };
}
