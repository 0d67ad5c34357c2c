/*
 * Stores what happens to the drawer during a session: the opening amounts, the movements and the
 * closing count. A change first runs its checks, which throw a TextError, and then makes its
 * writes in one writeSurely callback, so a refusal comes before anything is written. The session
 * isn't held between calls: each method that changes one asks for the open session again. The
 * expected cash is worked out at closing, from each fund and the session's movements. The two
 * especes methods stand apart from this and only read payments.
 */
import { answerOr } from '../data/answerOr';
import { DeviseService } from '../data/money/DeviseService';
import { getDeviseActive } from '../data/money/getDeviseActive';
import { exactAmount, type Montant, montantEnNombre } from '../data/money/roundToStep';
import { RealmService } from '../data/RealmService';
import type { Devise, MouvementCaisse, SessionCaisse } from '../data/records';
import { writeSurely } from '../data/writeSurely';
import { TextError } from '../i18n/TextError';
import { openRegisterDrawer } from '../printing/openRegisterDrawer';
import { codeCaisse } from '../tickets/codeCaisse';
import type { PaiementEncaisse } from '../tickets/tiroir/classerPaiementEspeces';
import { especesDe, fondPour } from '../tickets/tiroir/compterEspeces';
import { sessionOuverte } from '../tickets/tiroir/sessionOuverte';
import { tiroir } from '../tickets/tiroir/tiroir';
import { calculerEcart, calculerTheorique } from './calculTiroir';

/** An amount of one currency, and how many of each note and coin when it was counted so. */
type Comptage = {
  /**
   * What is stored of a count comes from these two fields: the amount as a number, the detail as
   * JSON text.
   */
  readonly montant?: Montant;
  readonly detail?: Readonly<Record<string, number>> | null;
};
type Comptages = Readonly<Record<string, Comptage>>;

type Mouvement = {
  readonly type: string;
  readonly codeDevise: string;
  readonly montant: Montant;
  readonly motif?: string | null;
};

/**
 * A missing or null detail is stored as null. An empty object still counts as a detail and becomes
 * the text '{}'.
 */
const detailText = (comptage?: Comptage) => (comptage?.detail ? JSON.stringify(comptage.detail) : null);

/**
 * Turns the null of getSessionOuverte into a refusal, so the methods below can use the session
 * without a check of their own.
 */
function requireSession(): SessionCaisse {
  const session = CashSessionService.getSessionOuverte();
  if (!session) throw new TextError('cashSession.refus.aucuneSession');
  return session;
}

/**
 * A sign is accepted for a correction alone: -5 passes as 'correction' and is refused as
 * 'depense'. Zero passes for each type.
 */
function montantDuMouvement({ type, montant }: Mouvement): number {
  const nombre = montantEnNombre(montant);
  if (type !== 'correction' && nombre < 0) throw new TextError('cashSession.refus.montantNegatif');
  return nombre;
}

/**
 * The cash in the drawer, from the opening count to the closing count. At most one session is open. What changes a
 * session is done at once and refused with a message for the operator; it waits only when it isn't known yet whether
 * it was stored.
 */
export const CashSessionService = {
  getSessionOuverte(): SessionCaisse | null {
    return answerOr(null, 'Lecture de la session de caisse ouverte impossible:', () => sessionOuverte());
  },

  /** The currencies whose cash is counted; the active one when none is marked. */
  getDevisesControlees(): Devise[] {
    // A currency must be active as well as marked to be in the list.
    return answerOr([], 'Lecture des devises controlees impossible:', () => {
      const controlees = RealmService.getReadable()
        .all('Devise')
        .where({ actif: true, controleFondCaisse: true })
        .toArray();
      if (controlees.length > 0) return controlees;
      // The active currency is looked up by its code to get the stored record. When there is none,
      // the list is empty, so callers can't count on a first element.
      const active = DeviseService.getDeviseByCode(getDeviseActive().code);
      return active ? [active] : [];
    });
  },

  /** The drawer opens when the session is stored; nobody waits for it. */
  async ouvrirSession({
    fondsParDevise,
    caissier,
  }: {
    readonly fondsParDevise: Comptages;
    readonly caissier?: string | null;
  }): Promise<SessionCaisse> {
    // Keeps the rule of one open session. It stands before the write, so a second opening creates
    // no funds either.
    if (CashSessionService.getSessionOuverte()) throw new TextError('cashSession.refus.dejaOuverte');
    const realm = RealmService.getRealm();
    // The funds are created in the same callback as the session that lists them, so neither is
    // written in a step of its own. Both running totals start at 0, and controle is true for each
    // fund made here, which makes fermerSession compare it with a count.
    await writeSurely(() =>
      realm.create('SessionCaisse', {
        id: RealmService.generateUUID(),
        dateOuverture: new Date(),
        statut: 'ouverte',
        caissierOuverture: caissier || null,
        codeCaisse: CashSessionService._codeCaisse(),
        fonds: Object.entries(fondsParDevise).map(([codeDevise, comptage]) =>
          realm.create('FondDevise', {
            id: RealmService.generateUUID(),
            codeDevise,
            controle: true,
            montantOuverture: montantEnNombre(comptage.montant),
            cumulVentes: 0,
            cumulRendus: 0,
            detailCoupures: detailText(comptage),
          }),
        ),
      }),
    );
    void CashSessionService._ouvrirTiroir();
    // Read back instead of taken from create, so the caller gets the session that the other
    // methods will find, or a refusal if none is found.
    return requireSession();
  },

  async enregistrerMouvement({
    caissier,
    ...mouvement
  }: Mouvement & { readonly caissier?: string | null }): Promise<void> {
    const session = requireSession();
    // The amount is checked before the write starts, so a refused one leaves no movement behind.
    const montant = montantDuMouvement(mouvement);
    const realm = RealmService.getRealm();
    await writeSurely(() => {
      const enregistre = realm.create('MouvementCaisse', {
        id: RealmService.generateUUID(),
        type: mouvement.type,
        codeDevise: mouvement.codeDevise,
        montant,
        motif: mouvement.motif || null,
        date: new Date(),
        caissier: caissier || null,
      });
      // The new movement has to be in the session's list: fermerSession takes its movements from
      // there, and changing or deleting one looks there too.
      session.mouvements = [...session.mouvements, enregistre];
      // The result is dropped; the call is made for its effect on the session. Closing walks over
      // the funds, so a movement in a currency without a fund would enter no expected amount.
      fondPour(realm, session, mouvement.codeDevise);
    });
    void CashSessionService._ouvrirTiroir();
  },

  async modifierMouvement({ id, ...changes }: Mouvement & { readonly id: string }): Promise<void> {
    const { session } = CashSessionService._mouvementDeLaSessionOuverte(id);
    const montant = montantDuMouvement(changes);
    const realm = RealmService.getRealm();
    await writeSurely(() => {
      const { type, codeDevise, motif } = changes;
      // The date and the cashier aren't passed on, so an edit gives them no new value. An emptied
      // reason is written as null instead of being left out, which is how an old one gets cleared.
      realm.createOrUpdate('MouvementCaisse', { id, type, codeDevise, montant, motif: motif || null });
      // The edit may have moved the movement to another currency than the one it was recorded in.
      fondPour(realm, session, codeDevise);
    });
  },

  async supprimerMouvement(id: string): Promise<void> {
    const { mouvement } = CashSessionService._mouvementDeLaSessionOuverte(id);
    const realm = RealmService.getRealm();
    await writeSurely(() => realm.delete(mouvement));
  },

  /** What a closed session holds stays as it is. */
  _mouvementDeLaSessionOuverte(id: string): { session: SessionCaisse; mouvement: MouvementCaisse } {
    // The search covers the open session's movements alone. An unknown id and one from a closed
    // session therefore end in the same refusal, before the caller has written anything.
    const session = requireSession();
    const mouvement = session.mouvements.find((candidate) => candidate.id === id);
    if (!mouvement) throw new TextError('cashSession.refus.autreSession');
    return { session, mouvement };
  },

  /** The cash that a sale has brought in, in each currency: what its guest gets back. */
  especesDeVente({
    paiements,
  }: {
    readonly paiements: readonly PaiementEncaisse[];
  }): [code: string, montant: number][] {
    // Several entries can share a currency, so they are added up by code. With 50 received and 12
    // given back, an entry adds 38; a further entry of -38 brings the sum to 0 and the currency
    // drops out. The filter compares with exactly 0, and plain 0.1 + 0.2 - 0.3 would leave a tiny
    // rest, so each step goes through exactAmount.
    const sums = new Map<string, number>();
    for (const { codeDevise, ventes, rendus } of especesDe(RealmService.getReadable(), paiements))
      sums.set(codeDevise, exactAmount((sums.get(codeDevise) ?? 0) + ventes - rendus));
    // Negative sums stay in the list; only a zero is left out.
    return [...sums].filter(([, montant]) => montant !== 0);
  },

  /** The cash of a stored payment that the open session doesn't expect: another one counts it. */
  especesHorsSession(paiementId: string): [code: string, montant: number][] {
    const paiement = RealmService.getReadable().find('PaiementTicket', paiementId);
    // An id without a payment gives the same empty list as a payment that isn't elsewhere, so the
    // caller can't tell the two apart.
    if (!paiement || !tiroir.estAilleurs(paiement)) return [];
    return CashSessionService.especesDeVente({ paiements: [paiement] });
  },

  async fermerSession({
    comptages,
    commentaire,
    caissier,
  }: {
    readonly comptages: Comptages;
    readonly commentaire?: string | null;
    readonly caissier?: string | null;
  }): Promise<SessionCaisse> {
    const session = requireSession();
    // The expected amounts are calculated inside the write, from the movements as they are then,
    // and stored together with the new status.
    await writeSurely(() => {
      const { mouvements } = session;
      for (const fond of session.fonds) {
        const theorique = calculerTheorique(fond, mouvements);
        fond.theorique = theorique;
        // A fund that isn't controlled still gets its expected amount, but no counted amount and
        // no difference.
        if (!fond.controle) continue;
        const comptage = comptages[fond.codeDevise];
        const compte = montantEnNombre(comptage?.montant);
        fond.montantCompte = compte;
        // Until now this field held the breakdown of the opening count. The closing count replaces
        // it, with null when it was made without one.
        fond.detailCoupures = detailText(comptage);
        fond.ecart = calculerEcart(theorique, compte, fond.codeDevise);
      }
      session.statut = 'fermee';
      session.dateFermeture = new Date();
      session.caissierFermeture = caissier || null;
      session.commentaireFermeture = commentaire || null;
    });
    // This is the reference taken at the start. With the status at 'fermee', asking for the open
    // session is no longer a way to get it.
    return session;
  },

  _codeCaisse: codeCaisse,

  /** What was recorded holds, whether the drawer opens or not. */
  _ouvrirTiroir: openRegisterDrawer,
};
