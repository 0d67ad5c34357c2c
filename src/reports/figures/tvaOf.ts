import { CalculTvaService } from '../../cart/vat/CalculTvaService';
import { tvaEnCentimes } from '../../cart/vat/tvaEnCentimes';
import { ventilerLigneEnregistree } from '../../cart/vat/ventilerLigneEnregistree';
import { forEachChunked } from '../forEachChunked';
import { lignesAvecRemises } from './montants';
import type { LigneDeVente, Vente } from './Vente';

type TvaAmounts = {
  readonly montantHT: number;
  readonly montantTTC: number;
  readonly montantTVA: number;
};

/** The whole under "total", then each rate met, as in "8.1%". */
export type TvaVentilation = { readonly total: TvaAmounts } & Readonly<Record<string, TvaAmounts>>;

export const noTva = (): TvaAmounts => ({ montantHT: 0, montantTTC: 0, montantTVA: 0 });

function tauxCorrige({ tauxTVA, article }: LigneDeVente): number {
  // Old sales hold shares such as 0.081 in place of percents.
  if (tauxTVA <= 0 || tauxTVA >= 1) return tauxTVA;
  return article?.famille ? CalculTvaService.calculerTauxTva(article.famille.id) : 0;
}

/** The VAT in a sale, net of all discounts, by line and rate. */
function tvaDeVente(vente: Vente) {
  return lignesAvecRemises(vente).flatMap(({ ligne, montant }) => {
    const { prixTotal, sousArticles } = ligne;
    const facteur = Math.abs(prixTotal) > 1e-9 ? montant / prixTotal : 1;
    return ventilerLigneEnregistree({ prixTotal, tauxTVA: tauxCorrige(ligne), sousArticles }, facteur);
  });
}

export async function tvaOf(ventes: readonly Vente[]): Promise<TvaVentilation> {
  const total = { ...noTva() };
  const ventilation: { total: typeof total } & Record<string, typeof total> = { total };
  await forEachChunked(ventes, (vente) => {
    for (const { taux, ttc, ht, tva } of tvaDeVente(vente)) {
      ventilation[`${taux}%`] ??= { ...noTva() };
      for (const sum of [ventilation[`${taux}%`]!, total]) {
        sum.montantHT += ht;
        sum.montantTTC += ttc;
        sum.montantTVA += tva;
      }
    }
  });
  return ventilation;
}

function enCentimes({ montantTTC, montantTVA }: Pick<TvaAmounts, 'montantTTC' | 'montantTVA'>): TvaAmounts {
  const { ttc, ht, tva } = tvaEnCentimes({ ttc: montantTTC, tva: montantTVA });
  return { montantHT: ht, montantTTC: ttc, montantTVA: tva };
}

/** Each rate is rounded by itself, and the total of VAT is the sum of what then stands above it. */
export async function roundedTvaOf(ventes: readonly Vente[]): Promise<TvaVentilation> {
  const { total, ...taux } = await tvaOf(ventes);
  const rows = Object.entries(taux).map(([rate, amounts]) => [rate, enCentimes(amounts)] as const);
  const montantTVA = rows.reduce((sum, [, row]) => sum + row.montantTVA, 0);
  return { total: enCentimes({ ...total, montantTVA }), ...Object.fromEntries(rows) };
}
