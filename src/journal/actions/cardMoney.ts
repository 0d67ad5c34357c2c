import { exactAmount } from '../../data/money/roundToStep';
import { modeTypeOf } from '../../data/payment_modes/MODE_TYPES';
import { RealmService } from '../../data/RealmService';
import type { PaiementTicket } from '../../data/records';

type Paiement = Pick<PaiementTicket, 'montant' | 'modePaiementId'>;

function isByCard({ modePaiementId }: Paiement): boolean {
  const mode = RealmService.getReadable().find('ModePaiement', modePaiementId ?? '');
  return mode?.tpeEnabled === true || modeTypeOf(mode?.type)?.money === 'card';
}

/** What the guest's card was charged for a sale, and what it got back. */
export function cardMoney(paiements: readonly Paiement[]): {
  readonly charged: number;
  readonly givenBack: number;
} {
  const amounts = paiements.filter(isByCard).map(({ montant }) => montant);
  const sum = (some: readonly number[]) => exactAmount(some.reduce((total, montant) => total + montant, 0));
  return {
    charged: sum(amounts.filter((montant) => montant > 0)),
    givenBack: -sum(amounts.filter((montant) => montant < 0)) + 0,
  };
}
