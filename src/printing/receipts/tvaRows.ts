import { ventilerLigneEnregistree } from '../../cart/vat/ventilerLigneEnregistree';
import { exactAmount } from '../../data/money/roundToStep';
import type { TicketAImprimer } from './TicketAImprimer';

type Part = { readonly taux: number; readonly ttc: number; readonly tva: number };

/** What a ticket holds at each VAT rate, the lowest first. The discount on the whole ticket lowers every line alike. */
export function tvaRows({ lignes, totalTTC, remise }: TicketAImprimer): Part[] {
  const before = totalTTC + (remise ?? 0);
  const factor = before > 0 ? totalTTC / before : 1;
  const sums = new Map<number, Part>();
  for (const part of lignes.flatMap((ligne) => ventilerLigneEnregistree(ligne, factor))) {
    const { taux } = part;
    const sum = sums.get(taux) ?? { ttc: 0, tva: 0 };
    sums.set(taux, { taux, ttc: sum.ttc + part.ttc, tva: sum.tva + part.tva });
  }
  return [...sums.values()].filter(({ ttc }) => exactAmount(ttc) !== 0).sort((a, b) => a.taux - b.taux);
}
