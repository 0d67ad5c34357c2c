/*
 * Spreads the payments of the given sales over rows, one for each pair of mode and currency, and
 * within a row over card brands. `classer` chooses the row and the amount in its currency, while
 * the payment's own `montant` feeds the register's currency. Rows come out in the order in which
 * they were first met, brands by descending amount.
 */
import { getDeviseActive } from '../../data/money/getDeviseActive';
import { arrondiCentime } from '../../data/money/roundToStep';
import { forEachChunked } from '../forEachChunked';
import { getOrMake } from './getOrMake';
import { classer, marqueDeCarte, NON_SPECIFIE } from './paiements';
import type { Vente } from './Vente';

type Sums = { nombre: number; montant: number; montantCHF: number };

export type CardBrandRow = Readonly<Sums> & { readonly brand: string };

export type PaymentModeRow = Readonly<Sums> & {
  readonly mode: string;
  /** In this currency `montant` is told; `montantCHF` is the same in the register's own, whatever that is. */
  readonly devise: string;
  /**
   * A breakdown of the row, not an addition to it; payments without a brand are in the row alone,
   * so the brands may add up to less.
   */
  readonly cardBrands: readonly CardBrandRow[];
};

type Row = Sums & { mode: string; devise: string; brands: Map<string, Sums & { brand: string }> };

const nothing = (): Sums => ({ nombre: 0, montant: 0, montantCHF: 0 });

/** What was taken by each payment mode, change and refunds taken off. Tips are no takings. */
export async function paymentModesOf(ventes: readonly Vente[]): Promise<PaymentModeRow[]> {
  const deviseActive = getDeviseActive().code;
  const rows = new Map<string, Row>();
  const rowFor = (key: string, mode: string, devise: string) =>
    getOrMake(rows, key, () => ({ mode, devise, ...nothing(), brands: new Map() }));
  await forEachChunked(ventes, ({ paiements, totalTTC }) => {
    // A sale without payments still counts with its total, so that its amount is not missing from
    // the report.
    if (paiements.length === 0) {
      const row = rowFor(`${NON_SPECIFIE}_${deviseActive}`, NON_SPECIFIE, deviseActive);
      row.nombre++;
      row.montant += totalTTC;
      row.montantCHF += totalTTC;
    }
    for (const paiement of paiements) {
      if (paiement.typePaiement === 'pourboire') continue;
      const { key, mode, devise, montant } = classer(paiement, deviseActive);
      const row = rowFor(key, mode, devise);
      const brand = marqueDeCarte(paiement);
      // The same payment goes into the row and, if it has a brand, into that brand's sums, so both
      // follow the same rules.
      const sums = brand ? [row, getOrMake(row.brands, brand, () => ({ brand, ...nothing() }))] : [row];
      for (const sum of sums) {
        // A return changes the amounts without counting as one more payment. Its amount is added
        // as stored, so it must be negative to lower the sum.
        if (paiement.typePaiement !== 'retour') sum.nombre++;
        sum.montant += montant;
        // A payment of 50 in a foreign currency, worth 48 in the register's, adds 50 to `montant`
        // and 48 here.
        sum.montantCHF += paiement.montant;
      }
    }
  });
  return [...rows.values()].map(({ brands, ...row }) => ({
    ...row,
    montant: arrondiCentime(row.montant),
    cardBrands: [...brands.values()]
      .map((sums) => ({
        ...sums,
        montant: arrondiCentime(sums.montant),
        montantCHF: arrondiCentime(sums.montantCHF),
      }))
      .sort((a, b) => b.montantCHF - a.montantCHF),
  }));
}
