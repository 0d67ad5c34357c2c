import type { RemiseGlobale } from '../../cart/CartTotals';
import { computeCartTotals } from '../../cart/computeCartTotals';
import { arrondiDevise } from '../../data/money/getDeviseActive';
import type { PartItem } from './PartItem';

const sumOf = (items: readonly PartItem[]) => items.reduce((sum, { total }) => sum + total, 0);
export const sourceOf = ({ _sourceId, itemId }: PartItem) => _sourceId ?? itemId;

/** What each of n payers owes of an amount. */
export function computeArticlePart(montant: number, n: number): number {
  return n > 0 ? arrondiDevise(montant / n) : 0;
}

/** A part's share of the discount on the whole bill. */
export function apportionRemise(remise: number, partSum: number, sourceSum: number): number {
  return sourceSum > 0 ? arrondiDevise((remise * partSum) / sourceSum) : 0;
}

/** The last one takes the rest. Of a few centimes it takes all: rounded up for each, they would cost too much. */
function shareAmounts(montant: number, n: number): number[] {
  const part = computeArticlePart(montant, n);
  const each = Math.abs(part * (n - 1)) > Math.abs(montant) ? 0 : part;
  return Array.from({ length: n }, (_, i) => (i < n - 1 ? each : arrondiDevise(montant - each * (n - 1))));
}

/** The line in n equal shares, which cost together what it costs. */
export function explodeLine(item: PartItem, n: number): PartItem[] {
  if (n < 2) return [{ ...item }];
  return shareAmounts(item.total, n).map((total, index) => {
    const quantity = (item.quantity || 1) / n;
    return {
      ...item,
      itemId: `${item.itemId}#${index}`,
      _sourceId: item.itemId,
      _shareIndex: index,
      _shareN: n,
      quantity,
      total,
      montantTva: item.total ? (item.montantTva * total) / item.total : 0,
      remise: item.remise / n,
      customPrice: total / quantity,
    };
  });
}

/** The bill in equal parts: each guest pays the same share of every line. */
export function buildConviveParts(items: readonly PartItem[], n: number) {
  const shares = items.map((item) => explodeLine(item, n));
  return Array.from({ length: Math.max(0, n) }, (_, index) => {
    const own = shares.map((ofLine) => ofLine[index]!);
    return { index, total: sumOf(own), items: own };
  });
}

/** Shares of one line that are paid together become one line. */
export function consolidatePartItems(items: readonly PartItem[]): PartItem[] {
  const lines = new Map<string, PartItem>();
  for (const item of items) {
    const id = sourceOf(item);
    const line = lines.get(id);
    lines.set(
      id,
      line
        ? {
            ...line,
            total: arrondiDevise(line.total + item.total),
            quantity: line.quantity + item.quantity,
            montantTva: line.montantTva + item.montantTva,
            remise: line.remise + item.remise,
          }
        : { ...item, itemId: id, _sourceId: id },
    );
  }
  return [...lines.values()].map((line) => ({
    ...line,
    customPrice: line.quantity ? line.total / line.quantity : line.total,
  }));
}

/** What a part of the bill costs, with its share of the discount on the whole of it. */
export function buildPartTicket({
  partItems,
  sourceItems,
  sourceRemiseGlobale,
}: {
  readonly partItems: readonly PartItem[];
  readonly sourceItems: readonly PartItem[];
  readonly sourceRemiseGlobale: RemiseGlobale | null;
}) {
  const items = consolidatePartItems(partItems);
  const { montantRemise: remise } = computeCartTotals(sourceItems, sourceRemiseGlobale);
  const valeur = apportionRemise(remise, sumOf(items), sumOf(sourceItems));
  const remiseGlobale: RemiseGlobale | null =
    valeur > 0 ? { type: 'montant', valeur, libelle: sourceRemiseGlobale?.libelle ?? 'Remise' } : null;
  const { total, tax, subtotal, montantRemise } = computeCartTotals(items, remiseGlobale);
  return { items, total, tax, subtotal, montantRemise: arrondiDevise(montantRemise), remiseGlobale };
}
