import { deletedPayments, unstoredPayments } from '../cart/paiements/hasUnstoredMoney';
import { RealmService } from '../data/RealmService';
import { especesDe } from '../tickets/tiroir/compterEspeces';

/**
 * Whether cash was taken or given back for the open cart that no session counts before that is stored. A drawer that is
 * counted meanwhile, for a session that closes or opens, would be wrong by it in both.
 */
export function aDesEspecesNonComptees(): boolean {
  const taken = unstoredPayments().map((paiement) => ({
    ...paiement,
    modePaiementId: paiement.modePaiement?.id ?? paiement.modePaiementId,
  }));
  return especesDe(RealmService.getReadable(), [...taken, ...deletedPayments()]).length > 0;
}
