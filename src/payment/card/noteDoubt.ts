import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import { paiementActions } from '../../cart/paiements/paiementStore';
import { saveCart } from '../../cart/start/saveCart';
import { type CardWay, isAtTerminal, takesTips } from '../../terminals/cardPaymentWay';
import { TERMINAL_MODELS } from '../../terminals/TERMINAL_MODELS';
import type { CardPayment } from './CardPayment';
import { tipEntries } from './tipEntries';

/** What the cart knows of a payment before anybody is asked for it. */
export function entriesAsked({ id, mode, montant, tip }: CardPayment, askedAt: CardWay): PaymentEntry[] {
  // Its terminal gives the money back by this key.
  const host = isAtTerminal(askedAt) ? TERMINAL_MODELS[askedAt].recall.repeatsAt?.() : undefined;
  return [
    {
      id,
      modePaiement: mode,
      montant,
      date: new Date(),
      askedAt,
      ...(host !== undefined && { zaziveDorIdempotentUuid: id, askedHost: host }),
    },
    ...(takesTips(askedAt) ? tipEntries('pourboire_tpe', tip) : []),
  ];
}

/** The cart keeps the payment until it is known whether it was made, whatever happens to the register. */
export async function noteDoubt(entries: readonly PaymentEntry[]): Promise<void> {
  paiementActions.setAVerifier(entries);
  await saveCart();
}
