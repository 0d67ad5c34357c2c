import { exactAmount } from '../../data/money/roundToStep';
import { modeTypeOf } from '../../data/payment_modes/MODE_TYPES';
import { typeModeDe } from '../../data/payment_modes/typeModeDe';
import { RealmService } from '../../data/RealmService';
import type { PaiementTicket } from '../../data/records';

type Paiement = Pick<PaiementTicket, 'montant' | 'modePaiementId' | 'typeMode'>;

function isByCard(paiement: Paiement): boolean {
  const realm = RealmService.getReadable();
  const mode = realm.find('ModePaiement', paiement.modePaiementId ?? '');
  const type = typeModeDe(realm, paiement);
  return (mode?.tpeEnabled === true && mode.type === type) || modeTypeOf(type)?.money === 'card';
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
