import { copyFields, type FieldsOf } from '../../data/copyFields';
import { generateUUID } from '../../data/generateUUID';
import { RealmService } from '../../data/RealmService';
import type { PaiementTicket, SessionCaisse, Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { codeCaisse } from '../codeCaisse';
import { readMemory, type TicketMemory, writeMemory } from '../copies/memory';
import { estVente } from '../estVente';
import type { Especes, PaiementEncaisse } from './classerPaiementEspeces';
import { compterEspeces, especesDe } from './compterEspeces';
import { sessionOuverte } from './sessionOuverte';

/** Names the session of what happened while none was open. */
export const AUCUNE_SESSION = '';

type Compte = PaiementEncaisse & {
  readonly date?: Date | null;
  readonly sessionCaisseId?: string | null;
  readonly ticket?: Ticket | null;
};

/**
 * How payments name a session. Registers that began with one backup hold the same session, each under its own name. After
 * a restore it has a new one: what is done once more isn't taken for what was done since the backup.
 */
const nomDe = ({ id }: SessionCaisse): string => readMemory(RealmService.getReadable(), id).sessionName ?? id;

function isOpen(session: SessionCaisse | null, name: string | undefined): session is SessionCaisse {
  if (!session || name === undefined) return false;
  const { ownNames = [], restoredAs, formerNames = [] } = readMemory(RealmService.getReadable(), session.id);
  if (nomDe(session) === name || ownNames.includes(name)) return true;
  // With its number, this register takes the place of the one that had made the backup.
  return formerNames.includes(name) && restoredAs === codeCaisse();
}

/** In earlier versions an order's payments counted with its sale: taken in this session, one still waits for that. */
const isWaiting = (session: SessionCaisse, { sessionCaisseId, ticket, date }: Compte) =>
  (sessionCaisseId ?? null) === null && !(ticket && estVente(ticket)) && date! >= session.dateOuverture;

/** The session that has counted a payment. Of sales of earlier versions, only the sale names it. */
const sessionDe = ({ sessionCaisseId, ticket }: Compte) =>
  sessionCaisseId ?? ticket?.sessionCaisseId ?? AUCUNE_SESSION;

/**
 * The cash that payments bring into the drawer, counted inside the write transaction that stores them. Each change names
 * the session in which it happened. Whoever has this session open counts it, once, wherever it was made.
 */
export const tiroir = {
  /** The session of what happens here now. */
  sessionIci(): string {
    const session = sessionOuverte();
    return session ? nomDe(session) : AUCUNE_SESSION;
  },

  /** What is known of the sessions that this register has had, by their ids. */
  sessionsPropres: (realm: ObjectStore): ReadonlyMap<string, TicketMemory> =>
    new Map(Array.from(realm.all('SessionCaisse'), ({ id }) => [id, readMemory(realm, id)])),

  /**
   * The open session came with a backup, of the register with this number. One that was this register's own before stays
   * that, whatever number comes next.
   */
  noterRestauration(
    realm: ObjectStore,
    restoredAs: number,
    propres: ReadonlyMap<string, TicketMemory> = new Map(),
  ): void {
    const session = realm.all('SessionCaisse').where({ statut: 'ouverte' }).first();
    if (!session) return;
    const { id } = session;
    const sessionName = `${id} ${generateUUID()}`;
    const own = propres.get(id);
    const known = own ?? readMemory(realm, id);
    const names = [known.sessionName ?? id, ...(known.ownNames ?? [])];
    // That one may have taken a place itself.
    const before = (known.restoredAs === restoredAs && known.formerNames) || [];
    const memory = own ? { ...own, ownNames: names } : { restoredAs, formerNames: [...names, ...before] };
    writeMemory(realm, id, { ...memory, sessionName });
  },

  /** A payment is stored for the first time: it counts in the session of now. */
  recevoir(realm: ObjectStore, paiement: PaiementTicket, former: FieldsOf<'PaiementTicket'> | null): void {
    if (former && !estVente(paiement.ticket!)) return;
    const session = sessionOuverte();
    const isOfNow = session && (!former || isWaiting(session, former));
    if (isOfNow) compterEspeces(realm, session, especesDe(realm, [paiement]));
    paiement.sessionCaisseId = isOfNow ? nomDe(session) : AUCUNE_SESSION;
  },

  /** A payment is another one than the session has counted, or came back after the session was restored. */
  corriger(realm: ObjectStore, paiement: PaiementTicket, former: FieldsOf<'PaiementTicket'> | null): void {
    const session = sessionOuverte();
    if (!isOpen(session, sessionDe(paiement))) return;
    const counted = former ?? readMemory(realm, paiement.id).counted;
    const [before, now] = [especesDe(realm, counted ? [counted] : []), especesDe(realm, [paiement])];
    if (JSON.stringify(before) === JSON.stringify(now)) return;
    compterEspeces(realm, session, before, -1);
    compterEspeces(realm, session, now);
  },

  /**
   * Money is given back in this session; with a `sens` of 1 it is taken once more. A register without one leaves it to
   * the sessions that had counted it. `especes`: what went through its drawer, where the payments may say otherwise by now.
   */
  rendre(
    realm: ObjectStore,
    paiements: readonly Compte[],
    dans: string | undefined,
    sens: 1 | -1 = -1,
    especes?: readonly Especes[],
  ): void {
    const session = sessionOuverte();
    if (!session) return;
    if (especes && dans !== AUCUNE_SESSION) {
      if (isOpen(session, dans)) compterEspeces(realm, session, especes, sens);
      return;
    }
    const isHere = (paiement: Compte) =>
      isOpen(session, dans === AUCUNE_SESSION ? sessionDe(paiement) : dans) && !isWaiting(session, paiement);
    const here = paiements.filter(isHere);
    // Of a sale that was paid in several sessions, it doesn't say how much was whose.
    const isWhole = here.length > 0 && here.length === paiements.length;
    compterEspeces(realm, session, (isWhole && especes) || especesDe(realm, here), sens);
  },

  /** Another register tells of money that was taken and given back, and that no ticket here has ever had. */
  compterRendu(
    realm: ObjectStore,
    { id, ...paiement }: Compte & { readonly id: string },
    dans: string | undefined,
  ): void {
    const session = sessionOuverte();
    // Taken in this session after the backup that it came back with.
    if (isOpen(session, sessionDe(paiement)) && !readMemory(realm, id).counted) {
      compterEspeces(realm, session, especesDe(realm, [paiement]));
      writeMemory(realm, id, { ...readMemory(realm, id), counted: paiement });
    }
    this.rendre(realm, [paiement], dans);
  },

  /** These payments are about to be deleted. Another register may bring one back, which is counted already. */
  oublier(realm: ObjectStore, paiements: readonly PaiementTicket[]): void {
    const session = sessionOuverte();
    for (const paiement of paiements)
      if (isOpen(session, sessionDe(paiement)))
        writeMemory(realm, paiement.id, {
          ...readMemory(realm, paiement.id),
          counted: copyFields('PaiementTicket', paiement),
        });
  },
};
