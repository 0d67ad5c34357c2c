import { unstoredPayments } from '../cart/paiements/hasUnstoredMoney';
import { paiementStore } from '../cart/paiements/paiementStore';
import { RealmService } from '../data/RealmService';
import { especesDe } from '../tickets/tiroir/compterEspeces';

/**
 * Whether cash was taken or given back for the open cart that no session counts before that is stored. A drawer that is
 * counted meanwhile, for a session that closes or opens, would be wrong by it in both.
 */
export function aDesEspecesNonComptees(): boolean {
  const realm = RealmService.getReadable();
  const taken = unstoredPayments().map((paiement) => ({
    ...paiement,
    modePaiementId: paiement.modePaiement?.id ?? paiement.modePaiementId,
  }));
  const givenBack = paiementStore
    .getSnapshot()
    .retires.flatMap((id) => realm.find('PaiementTicket', id) ?? []);
  return especesDe(realm, [...taken, ...givenBack]).length > 0;
}
