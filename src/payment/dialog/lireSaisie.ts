import type { ModeChoisi } from '../../cart/paiements/PaymentEntry';
import type { PaiementState } from '../../cart/paiements/paiementReducer';
import { exactAmount } from '../../data/money/roundToStep';
import { isOn } from '../../data/settings/isOn';
import { cardPaymentWay, takesTips } from '../../terminals/cardPaymentWay';
import type { ConversionInfo } from '../currency/ConversionInfo';
import { CurrencyConversionService } from '../currency/CurrencyConversionService';

type Du = Pick<PaiementState, 'montantTotal' | 'montantRestant'>;

/** What can be given back to a card on this device without naming the payment. */
export const MAX_TAP_REFUND = 50;

/** What the Pay button would take now. */
export type Saisie = {
  /** Where a card is read; null for every other way to pay. */
  readonly carte: ReturnType<typeof cardPaymentWay>;
  /** Only for cash in a foreign currency: the whole total in it. */
  readonly conversion: ConversionInfo | null;
  /** In the mode's own currency. */
  readonly montant: number;
  /** The same in the active currency. */
  readonly enBase: number;
  /** How much of that is more than what remains. */
  readonly excedent: number;
};

/** Whether the mode can take a payment now, or give this refund. */
export function peutServir(mode: ModeChoisi, { montantTotal, montantRestant }: Du): boolean {
  const isRefund = montantTotal < 0;
  if (CurrencyConversionService.isForeignCurrencyPayment(mode)) {
    return !isRefund && Boolean(CurrencyConversionService.getModePaiementCurrency(mode)?.tauxChange);
  }
  if (!isRefund || cardPaymentWay(mode) !== 'taponmobile') return true;
  return isOn('refund_libre_taponmobile_enabled') && Math.abs(montantRestant) <= MAX_TAP_REFUND;
}

/** `saisi` is what was typed; without it the amount is what remains. */
export function lireSaisie(
  mode: ModeChoisi,
  { montantTotal, montantRestant: restant }: Du,
  saisi: number | null,
): Saisie {
  const montantRestant = montantTotal < 0 ? restant : Math.max(0, restant);
  const code = CurrencyConversionService.getModePaiementCurrency(mode)?.code;
  if (code) {
    const propose = CurrencyConversionService.convertDepuisBase(montantRestant, code);
    const montant = saisi ?? propose;
    // The rate there and back would leave a centime: what is proposed pays exactly what remains.
    const enBase =
      montant === propose ? montantRestant : CurrencyConversionService.convertVersBase(montant, code);
    return {
      carte: null,
      conversion: CurrencyConversionService.getConversionInfo(montantTotal, code),
      montant,
      enBase,
      excedent: Math.max(0, exactAmount(enBase - montantRestant)),
    };
  }
  const carte = cardPaymentWay(mode);
  const montant = montantDe(carte, montantRestant, saisi);
  const excedent = montantTotal < 0 ? 0 : Math.max(0, exactAmount(montant - montantRestant));
  return { carte, conversion: null, montant, enBase: montant, excedent };
}

/** A card always pays all that remains; what was typed above it is the tip, where the terminal takes one. */
function montantDe(carte: Saisie['carte'], reste: number, saisi: number | null): number {
  if (saisi === null || (carte && !takesTips(carte))) return reste;
  return carte ? Math.max(saisi, reste) : saisi;
}
