import type { FieldsOf } from '../../data/copyFields';
import { generateUUID } from '../../data/generateUUID';
import type { PaiementTicket, SessionCaisse, Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { estVente } from '../estVente';
import type { Especes, PaiementEncaisse } from './classerPaiementEspeces';
import { compterEspeces, especesDe } from './compterEspeces';
import { especesDuPassage, estRendu, type Passage, sessionConnue } from './passages';
import { sessionOuverte } from './sessionOuverte';
import { AUCUNE_SESSION, estNommee, nomDe } from './sessions';

type Paiement = PaiementEncaisse & {
  readonly id: string;
  readonly date?: Date | null;
  readonly sessionCaisseId?: string | null;
  readonly ticket?: Ticket | null;
};

/** What lies in whose drawer. */
type Compte = Pick<Passage, 'session' | 'especes'>;

/** In earlier versions an order's payments counted with its sale: taken in this session, one still waits for that. */
const isWaiting = (
  session: SessionCaisse,
  { sessionCaisseId, ticket, date }: Omit<Paiement, keyof PaiementEncaisse | 'id'>,
) => (sessionCaisseId ?? null) === null && !(ticket && estVente(ticket)) && date! >= session.dateOuverture;

/** The session that counts a payment. Of sales of earlier versions, only the sale names it. */
const sessionDe = ({ sessionCaisseId, ticket }: Paiement) =>
  sessionCaisseId ?? ticket?.sessionCaisseId ?? AUCUNE_SESSION;

const compteDe = (realm: ObjectStore, paiement: Paiement): Compte => ({
  session: sessionDe(paiement),
  especes: especesDe(realm, [paiement]),
});

/** Of a payment that is stored, what it is booked as now counts, and no cash move under its id. */
function lireCompte(realm: ObjectStore, id: string): Compte | null {
  const paiement = realm.find('PaiementTicket', id);
  if (paiement) return compteDe(realm, paiement);
  const passage = realm.find('PassageEspeces', id);
  return passage && { session: passage.session, especes: especesDuPassage(passage) };
}

/**
 * The cash in the drawer: the payments of its session as they are booked now, and the cash moves that name it. All this
 * happens inside the write transaction of what it follows. Whoever has a session open counts what names it, once,
 * wherever that was done.
 */
export const tiroir = {
  /** Does something to these payments or cash moves, and lets the open session follow. */
  suivre(realm: ObjectStore, ids: readonly string[], work: () => void): void {
    const before = ids.map((id) => lireCompte(realm, id));
    work();
    for (const [at, id] of ids.entries()) tiroir.compter(realm, before[at]!, lireCompte(realm, id));
  },

  compter(realm: ObjectStore, before: Compte | null, now: Compte | null): void {
    const session = sessionOuverte();
    if (!session || JSON.stringify(before) === JSON.stringify(now)) return;
    if (before && estNommee(session, before.session)) compterEspeces(realm, session, before.especes, -1);
    if (now && estNommee(session, now.session)) compterEspeces(realm, session, now.especes);
  },

  /** A session is open, and this payment counts in another one or in none. */
  estAilleurs(paiement: Paiement): boolean {
    const session = sessionOuverte();
    return Boolean(session && !estNommee(session, sessionDe(paiement)));
  },

  /** The session of a payment that is about to be stored on this ticket: a new one belongs to that of now. */
  sessionPour(
    realm: ObjectStore,
    ticket: Ticket,
    { id, sessionCaisseId }: { readonly id: string; readonly sessionCaisseId?: string | null },
    former: FieldsOf<'PaiementTicket'> | null,
  ): string | null {
    const named = sessionCaisseId ?? sessionConnue(realm, id);
    if (named !== null || (former && !estVente(ticket))) return named;
    const session = sessionOuverte();
    return session && (!former || isWaiting(session, former)) ? nomDe(session) : AUCUNE_SESSION;
  },

  /** A cash move of this register or another one: it counts when it is first heard of. */
  noter(realm: ObjectStore, { especes, ...passage }: Passage): void {
    const { id, orderId } = passage;
    const known = realm.find('PassageEspeces', id);
    if (known) known.orderId ??= orderId;
    else
      tiroir.suivre(realm, [id], () =>
        realm.create('PassageEspeces', { ...passage, especes: JSON.stringify(especes) }),
      );
  },

  /**
   * Money goes back to the guest; with a `sens` of 1 it is taken once more. A register without a session leaves it to
   * those that had counted it.
   */
  rendre(realm: ObjectStore, orderId: string, paiements: readonly Paiement[], sens: 1 | -1 = -1): void {
    const session = sessionOuverte();
    const signed = ({ codeDevise, ventes, rendus }: Especes) => ({
      codeDevise,
      ventes: sens * ventes,
      rendus: sens * rendus,
    });
    for (const paiement of paiements) {
      if (session && isWaiting(session, paiement)) continue;
      const compte = compteDe(realm, paiement);
      const dans = session ? nomDe(session) : compte.session;
      tiroir.passer(realm, orderId, { session: dans, especes: compte.especes.map(signed) });
    }
  },

  /** Cash moves here and now. */
  passer(realm: ObjectStore, orderId: string, compte: Compte): void {
    if (compte.especes.length > 0 && compte.session !== AUCUNE_SESSION)
      tiroir.noter(realm, { id: generateUUID(), orderId, ...compte });
  },

  /**
   * A cancelled sale is paid once more. What other sessions had counted belongs to the one of now, and leaves its drawer
   * again if it is booked anew; gives the ids of these payments.
   */
  reprendre(realm: ObjectStore, orderId: string, paiements: readonly PaiementTicket[]): string[] {
    const session = sessionOuverte();
    const moved = paiements.filter((each) => session && !estNommee(session, sessionDe(each)));
    const others = paiements.filter((each) => !moved.includes(each));
    const ids = moved.map(({ id }) => id);
    tiroir.suivre(realm, ids, () => {
      for (const paiement of moved) {
        // The money came into that drawer all the same, before it was given back.
        tiroir.passer(realm, orderId, compteDe(realm, paiement));
        paiement.sessionCaisseId = nomDe(session!);
      }
    });
    tiroir.rendre(realm, orderId, others, 1);
    return ids;
  },

  /**
   * These payments are about to be deleted, or just were: what they had brought stays counted. `orderId`: the order that
   * has given them back, of which all registers hear.
   */
  retenir(realm: ObjectStore, paiements: readonly Paiement[], orderId: string | null = null): void {
    const session = sessionOuverte();
    for (const paiement of paiements) {
      const { id } = paiement;
      const { especes, ...compte } = compteDe(realm, paiement);
      const isWanted = orderId || (session && estNommee(session, compte.session));
      if (!isWanted || estRendu(realm, id)) continue;
      realm.createOrUpdate('PassageEspeces', { id, orderId, ...compte, especes: JSON.stringify(especes) });
    }
  },
};
