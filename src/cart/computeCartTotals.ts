/*
 * Turns the lines of a cart into its subtotal, its VAT by rate and the amount due after the
 * discount on the whole ticket. One pass over the lines sums amounts and tax, in all and per rate.
 * The rates then get their letters, which decide whether the ticket is mixed, and last the
 * discount is taken from the subtotal and the result rounded.
 */
import { arrondiDevise } from '../data/money/getDeviseActive';
import { exactAmount } from '../data/money/roundToStep';
import type { CartItem } from './CartItem';
import type { CartTotals, RemiseGlobale } from './CartTotals';
import { lettresTva } from './vat/lettresTva';
import { ventilerTvaLigne } from './vat/ventilerTvaLigne';

type Line = Partial<
  Pick<CartItem, 'article' | 'quantity' | 'prixUnitaireBase' | 'total' | 'montantTva' | 'tauxTva'>
>;

/** Of those options that take a part of what the line costs. */
function tauxDesOptions({ article, quantity, prixUnitaireBase, total, tauxTva }: Line): number[] {
  // Without options there is nothing to split, and the line's own rate is already a key of the
  // totals.
  if (!article?.sousArticles?.length) return [];
  const { options } = ventilerTvaLigne({
    quantite: quantity,
    prixUnitaireBase,
    tauxTva,
    prixTotalNet: total,
    sousArticles: article.sousArticles,
  });
  // An option with no amount adds no rate, so it can't make the ticket mixed.
  return options.flatMap(({ taux, ttc }) => (ttc ? [taux] : []));
}

function reduction(subtotal: number, { type, valeur }: RemiseGlobale): number {
  if (type === 'pourcentage') return (subtotal * valeur) / 100;
  // Never more than the subtotal: 50 off 30 takes 30.
  if (type === 'montant') return Math.min(valeur, subtotal);
  return 0;
}

/** The discount lowers what is due, not the VAT: the ticket's lines keep theirs. */
export function computeCartTotals(
  items: readonly Line[],
  remiseGlobale: RemiseGlobale | null | undefined,
): CartTotals {
  const totauxParTva = new Map<number, { montant: number; taxe: number }>();
  let sum = 0;
  let tax = 0;
  for (const { total = 0, montantTva = 0, tauxTva = 0 } of items) {
    const { montant, taxe } = totauxParTva.get(tauxTva) ?? { montant: 0, taxe: 0 };
    totauxParTva.set(tauxTva, { montant: montant + total, taxe: taxe + montantTva });
    sum += total;
    tax += montantTva;
  }
  // Rates of options count towards a mixed ticket here, yet get no entry of their own in
  // totauxParTva.
  const lettres = lettresTva([...totauxParTva.keys(), ...items.flatMap(tauxDesOptions)]);
  const isTicketMixte = lettres.size > 1;

  // Clears the noise of binary fractions: 1.1 + 2.2 would otherwise be 3.3000000000000003.
  const subtotal = exactAmount(sum);
  // A refund has nothing left to take a discount from.
  const total =
    remiseGlobale && subtotal > 0
      ? arrondiDevise(exactAmount(Math.max(0, subtotal - reduction(subtotal, remiseGlobale))))
      : subtotal;
  // Derived from the rounded total, so that subtotal less discount gives what is due. Should
  // rounding lift the total above the subtotal, this stays 0.
  const montantRemise = Math.max(0, exactAmount(subtotal - total));
  return {
    subtotal,
    tax,
    total,
    montantRemise,
    hasReductions: montantRemise > 0,
    totauxParTva,
    tauxTvaMapping: isTicketMixte ? lettres : new Map(),
    isTicketMixte,
  };
}
