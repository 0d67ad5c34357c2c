import type { PassageEspeces } from '../../data/records';
import type { ObjectStore } from '../../data/store/ObjectStore';
import type { Especes } from './classerPaiementEspeces';

/** Cash that went into a drawer or out of it, where no stored payment says so. */
export type Passage = {
  readonly id: string;
  readonly orderId: string;
  /** Whose drawer it was. */
  readonly session: string;
  readonly especes: readonly Especes[];
};

export const especesDuPassage = ({ especes }: PassageEspeces): readonly Especes[] => JSON.parse(especes);

/** Those of an order and of its sales, which each frame about one of them carries with it. */
export const passagesDe = (realm: ObjectStore, orderId: string): Passage[] =>
  Array.from(realm.all('PassageEspeces').where({ orderId }), (passage) => ({
    id: passage.id,
    orderId,
    session: passage.session,
    especes: especesDuPassage(passage),
  }));

/** Whether an order has given this payment back: who still has it on another one hears of that late. */
export const estRendu = (realm: ObjectStore, paiementId: string): boolean =>
  Boolean(realm.find('PassageEspeces', paiementId)?.orderId);

/** The session that is noted of a payment, also of one that is stored no more. */
export const sessionConnue = (realm: ObjectStore, paiementId: string): string | null =>
  realm.find('PaiementTicket', paiementId)?.sessionCaisseId ??
  realm.find('PassageEspeces', paiementId)?.session ??
  null;
