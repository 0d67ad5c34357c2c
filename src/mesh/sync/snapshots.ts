/*
 * Reads stored tickets and printers into plain records that can be handed to another register. The
 * two snapshots go through one guard, so a failed read gives an empty list and a console warning
 * instead of an exception. Single tickets are read by id, and the snapshot of open tickets builds
 * on that same reader.
 */
import { RealmService } from '../../data/RealmService';
import type { Query } from '../../data/store/ObjectStore';
import { messageOf } from '../../platform/messageOf';
import { TicketService } from '../../tickets/TicketService';

type Data = Readonly<Record<string, unknown>>;

function listOr<R>(failure: string, read: () => R[]): R[] {
  try {
    return read();
  } catch (error) {
    console.warn(`[MultiCaisse] ${failure}`, messageOf(error));
    return [];
  }
}

const tickets = () => RealmService.getReadable().all('Ticket');
const idsOf = (found: Query<'Ticket'>) => found.toArray().map(({ id }) => id);

/** A whole ticket for a register that was away; null when it can't be read. */
export function readTicketRecord(id: string): Data | null {
  // The serialized ticket spells the field codeCaisse, while the store's queries use codecaisse;
  // the copy carries both. A null ticket passes through unchanged.
  const ticket = TicketService._serializeTicketForSync(id);
  return ticket && { ...ticket, codecaisse: ticket.codeCaisse };
}

export const openTicketsSnapshot = (): Data[] =>
  listOr('Erreur snapshot tickets en attente:', () =>
    idsOf(tickets().where({ codecaisse: 0, termine: 0 })).flatMap((id): Data[] => {
      // A ticket that can't be read is left out, and the others still go.
      const ticket = readTicketRecord(id);
      return ticket ? [ticket] : [];
    }),
  );

export const printersSnapshot = (): Data[] =>
  listOr('Erreur snapshot imprimantes:', () =>
    RealmService.getReadable()
      .all('Imprimante')
      .toArray()
      .map((printer) => ({
        id: printer.id,
        libelle: printer.libelle,
        modele: printer.modele,
        largeurCaracteres: printer.largeurCaracteres,
        typeConnexion: printer.typeConnexion,
        adresse: printer.adresse,
        port: printer.port,
        isImprimanteCaisse: printer.isImprimanteCaisse,
        ownerDeviceId: printer.ownerDeviceId,
        actif: printer.actif,
        dateCreation: printer.dateCreation,
        dateModification: printer.dateModification,
      })),
  );
