import { arrondiCentime, exactAmount } from '../../data/money/roundToStep';

type Part = { readonly ttc: number; readonly ht: number; readonly tva: number };

/** As it is printed: the amount without VAT is what the printed VAT leaves, so that both add up to the whole. */
export function tvaEnCentimes(part: Pick<Part, 'ttc' | 'tva'>): Part {
  const ttc = arrondiCentime(part.ttc);
  const tva = arrondiCentime(part.tva);
  return { ttc, ht: exactAmount(ttc - tva), tva };
}
