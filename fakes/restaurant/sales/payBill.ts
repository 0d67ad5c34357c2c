/*
 * Makes up how a bill is paid and returns the payments with the change due. One draw in `collect`
 * picks the way of paying, and small helpers build the entries for cards, euros and tips. The
 * change is then worked out from those entries by the register's own
 * `calculateTotalsFromPaiements`. Payment modes are looked up by their label, so the modes must
 * have been written before the first bill.
 */
import type { PaymentEntry } from '../../../src/cart/paiements/PaymentEntry';
import { calculateTotalsFromPaiements } from '../../../src/cart/paiements/paiementReducer';
import { DeviseService } from '../../../src/data/money/DeviseService';
import { exactAmount } from '../../../src/data/money/roundToStep';
import { ModePaiementService } from '../../../src/payment_modes/ModePaiementService';
import type { Chance } from './chance';

const CARDS = ['VISA', 'MASTERCARD', 'MAESTRO', 'POSTFINANCE', 'AMERICAN EXPRESS'];
/**
 * The next multiple of `step`: 43.20 becomes 45 in fives and 50 in tens, while 45 in fives stays
 * 45.
 */
const upTo = (montant: number, step: number) => Math.ceil(montant / step) * step;

/**
 * The label must be that of an active mode; otherwise the entry would carry undefined, since the
 * `!` only quiets the type checker.
 */
function modeCalled(libelle: string): PaymentEntry['modePaiement'] {
  return ModePaiementService.getActiveModes().find((mode) => mode.libelle === libelle)!;
}

function byCard(montant: number, now: Date, luck: Chance, mode = 'Carte Bancaire'): PaymentEntry {
  const brandName = luck.pick(CARDS);
  // Always ten digits, as the draw starts at 1,000,000,000.
  const reference = String(luck.between(10 ** 9, 10 ** 10 - 1));
  const receipt = `${brandName}\nCHF ${montant.toFixed(2)}\nRéf. ${reference}`;
  return {
    modePaiement: modeCalled(mode),
    montant,
    receiptClient: `${receipt}\nCLIENT`,
    receiptMerchant: `${receipt}\nCOMMERCANT`,
    timestamp: now,
    brandName,
    applicationLabel: brandName,
    paymentSolutionReference: reference,
    terminalIdentifier: 'T0042',
    authorizedAmount: montant,
  };
}

/**
 * A tip is an entry of its own beside the payment of the bill. In cash, 43.20 rounded up to 45
 * leaves 1.80; on a contactless card, 5% of 43.20 is 2.16, which is rounded up to 3.
 */
function tip(type: 'pourboire_especes' | 'pourboire_tpe', montant: number): PaymentEntry {
  return { modePaiementId: ModePaiementService.getTipModeId(type), montant, typePaiement: 'pourboire' };
}

function inEuros(total: number): PaymentEntry {
  const { code: devise, tauxChange } = DeviseService.getDeviseByCode('EUR')!;
  // Guests hand over notes, hence steps of 5: at a rate of 0.95, a bill of 43.20 is 45.47 euros,
  // and 50 are given.
  const montantDevise = upTo(total / tauxChange, 5);
  const montant = DeviseService.convertirMontant(montantDevise, devise, 'CHF');
  // The change is fixed in francs first, because the bill is in francs, and its worth in euros
  // follows from it.
  const renduCHF = exactAmount(montant - total);
  const renduDevise = DeviseService.convertirMontant(renduCHF, 'CHF', devise);
  const euros = { devise, montantDevise, tauxChange, renduDevise, renduCHF };
  return { modePaiement: modeCalled('Euros'), montant, ...euros };
}

/** How guests pay a bill: the payments that the register collects, and the change that it gives. */
export function payBill(
  total: number,
  now: Date,
  luck: Chance,
): { paiements: PaymentEntry[]; renduMonnaie: number } {
  const paiements = collect(total, now, luck);
  return { paiements, renduMonnaie: calculateTotalsFromPaiements(paiements, total).renduMonnaie };
}

function collect(total: number, now: Date, luck: Chance): PaymentEntry[] {
  // Drawn once and compared with rising limits, so each way gets the gap to the limit before: 27%
  // plain cash, 5% cash with a tip, 4% euros, 14% TWINT, 2% invoice. A bill too small for the
  // voucher or for two cards falls through to a single card.
  const way = luck.next();
  if (way < 0.27)
    return [{ modePaiement: modeCalled('Espèces'), montant: upTo(total, luck.pick([10, 1, 50])) }];
  if (way < 0.32) {
    const extra = exactAmount(upTo(total, 5) - total);
    const paid = { modePaiement: modeCalled('Espèces'), montant: total };
    return extra > 0 ? [paid, tip('pourboire_especes', extra)] : [paid];
  }
  if (way < 0.36) return [inEuros(total)];
  if (way < 0.5) return [{ modePaiement: modeCalled('TWINT'), montant: total }];
  if (way < 0.52) return [{ modePaiement: modeCalled('Sur facture'), montant: total }];
  // Strictly more than the voucher's 50, so that something is left for the card.
  if (way < 0.55 && total > 50)
    return [
      { modePaiement: modeCalled('Bon cadeau'), montant: 50 },
      byCard(exactAmount(total - 50), now, luck),
    ];
  if (way < 0.62 && total > 60) {
    // Half the bill to the nearest 0.05, and the second card takes the rest so that both add up:
    // 61.25 gives 30.65 and 30.60.
    const half = Math.round(total * 10) / 20;
    return [byCard(half, now, luck), byCard(exactAmount(total - half), now, luck)];
  }
  // The PIN pad takes no tips.
  return luck.is(0.25)
    ? [
        byCard(total, now, luck, 'Sans contact'),
        tip('pourboire_tpe', Math.ceil(total * luck.pick([0.05, 0.08, 0.1]))),
      ]
    : [byCard(total, now, luck)];
}
