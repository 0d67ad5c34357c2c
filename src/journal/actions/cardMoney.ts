import { exactAmount } from '../../data/money/roundToStep';
import { TYPES } from '../../data/payment_modes/createDefaultModePaiement';
import { modeTypeOf } from '../../data/payment_modes/MODE_TYPES';
import { typeModeDe } from '../../data/payment_modes/typeModeDe';
import { RealmService } from '../../data/RealmService';
import type { PaiementTicket } from '../../data/records';

type Paiement = Pick<PaiementTicket, 'montant' | 'modePaiementId' | 'typeMode' | 'typePaiement'>;

function isByCard(paiement: Paiement): boolean {
  const realm = RealmService.getReadable();
  const mode = realm.find('ModePaiement', paiement.modePaiementId ?? '');
  const type = typeModeDe(realm, paiement);
  return (mode?.tpeEnabled === true && mode.type === type) || modeTypeOf(type)?.money === 'card';
}

/** Whoever charges a bill to the room adds the tip there: without another card payment it was on no card. */
function byCard<P extends Paiement>(paiements: readonly P[]): readonly P[] {
  const cards = paiements.filter(isByCard);
  return cards.some(({ typePaiement }) => typePaiement !== 'pourboire') ? cards : [];
}

/** What the guest's card was charged for a sale, and what it got back. */
export function cardMoney(paiements: readonly Paiement[]): {
  readonly charged: number;
  readonly givenBack: number;
} {
  const amounts = byCard(paiements).map(({ montant }) => montant);
  const sum = (some: readonly number[]) => exactAmount(some.reduce((total, montant) => total + montant, 0));
  return {
    charged: sum(amounts.filter((montant) => montant > 0)),
    givenBack: -sum(amounts.filter((montant) => montant < 0)) + 0,
  };
}

/** What no machine gives back, such as a voucher or what went to the room. Of `cards` the operator reads elsewhere. */
export function paidOtherwise<P extends Paiement>(
  paiements: readonly P[],
  cards: readonly Paiement[] = byCard(paiements),
): readonly P[] {
  const realm = RealmService.getReadable();
  return paiements.filter((paiement) => {
    const type = typeModeDe(realm, paiement);
    const isCash = type === TYPES.POURBOIRE_ESPECES || modeTypeOf(type)?.money === 'cash';
    return paiement.montant > 0 && !isCash && !cards.includes(paiement);
  });
}
