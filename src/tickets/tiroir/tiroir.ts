import { copyFields, type FieldsOf } from '../../data/copyFields';
import type { PaiementTicket, Ticket } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import { readMemory, writeMemory } from '../copies/memory';
import { estVente } from '../estVente';
import type { PaiementEncaisse } from './classerPaiementEspeces';
import { compterEspeces, especesDe } from './compterEspeces';
import { sessionOuverte } from './sessionOuverte';

/** Names the session of what happened while none was open. */
export const AUCUNE_SESSION = '';

type Compte = PaiementEncaisse & {
  readonly sessionCaisseId?: string | null;
  readonly ticket?: Pick<Ticket, 'sessionCaisseId'> | null;
};

/** The session that has counted a payment. Of sales of earlier versions, only the sale names it. */
const sessionDe = ({ sessionCaisseId, ticket }: Compte) =>
  sessionCaisseId ?? ticket?.sessionCaisseId ?? AUCUNE_SESSION;

/**
 * The cash that payments bring into the drawer, counted inside the write transaction that stores them. Each change names
 * the session in which it happened. Whoever has this session open counts it, once, wherever it was made.
 */
export const tiroir = {
  /** The session of what happens here now. */
  sessionIci: (): string => sessionOuverte()?.id ?? AUCUNE_SESSION,

  /** A payment is stored for the first time: it counts in the session of now. */
  recevoir(realm: ObjectStore, paiement: PaiementTicket, former: FieldsOf<'PaiementTicket'> | null): void {
    // In earlier versions an order's payments counted with its sale.
    if (former && !estVente(paiement.ticket!)) return;
    const session = sessionOuverte();
    const isOfNow = session && (!former || former.date >= session.dateOuverture);
    if (isOfNow) compterEspeces(realm, session, especesDe(realm, [paiement]));
    paiement.sessionCaisseId = isOfNow ? session.id : AUCUNE_SESSION;
  },

  /** A payment is another one than the session has counted, or came back after the session was restored. */
  corriger(realm: ObjectStore, paiement: PaiementTicket, former: FieldsOf<'PaiementTicket'> | null): void {
    const session = sessionOuverte();
    if (!session || sessionDe(paiement) !== session.id) return;
    const counted = former ?? readMemory(realm, paiement.id).counted;
    const [before, now] = [especesDe(realm, counted ? [counted] : []), especesDe(realm, [paiement])];
    if (JSON.stringify(before) === JSON.stringify(now)) return;
    compterEspeces(realm, session, before, -1);
    compterEspeces(realm, session, now);
  },

  /**
   * Money is given back in this session; with a `sens` of 1 it is taken once more. A register without one leaves it to
   * the sessions that had counted it.
   */
  rendre(
    realm: ObjectStore,
    paiements: readonly Compte[],
    dans: string | undefined,
    sens: 1 | -1 = -1,
  ): void {
    const session = sessionOuverte();
    if (!session) return;
    const isHere = (paiement: Compte) =>
      dans === session.id || (dans === AUCUNE_SESSION && sessionDe(paiement) === session.id);
    compterEspeces(realm, session, especesDe(realm, paiements.filter(isHere)), sens);
  },

  /** These payments are about to be deleted. Another register may bring one back, which is counted already. */
  oublier(realm: ObjectStore, paiements: readonly PaiementTicket[]): void {
    const session = sessionOuverte();
    for (const paiement of paiements)
      if (session && sessionDe(paiement) === session.id)
        writeMemory(realm, paiement.id, { counted: copyFields('PaiementTicket', paiement) });
  },
};
