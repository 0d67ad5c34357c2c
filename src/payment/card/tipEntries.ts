import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { ModePaiementService } from '../../payment_modes/ModePaiementService';

const TIPS = { pourboire_especes: 'Pourboire Espèces', pourboire_tpe: 'Pourboire TPE' } as const;

/** A tip as a payment of its own; none when the register has no mode for it. */
export function tipEntries(type: keyof typeof TIPS, montant: number): PaymentEntry[] {
  const id = montant > 0 ? ModePaiementService.getTipModeId(type) : null;
  if (!id) return [];
  const modePaiement = { id, type, libelle: TIPS[type] };
  return [{ modePaiement, montant, date: new Date(), typePaiement: 'pourboire' }];
}
