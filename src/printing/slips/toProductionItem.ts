/*
 * Reshapes an order line with its article and options into the item that slips are made from;
 * amounts and notes pass through unchanged.
 */
import type { ProductionItem } from './ProductionItem';

type LigneEnregistree = {
  readonly article: { readonly id: string; readonly libelle: string } | null;
  readonly quantite: number;
  readonly tauxTVA: number;
  readonly niveauSuite: number;
  readonly commentaire: string | null;
  readonly sousArticles: readonly { readonly libelle: string; readonly quantite: number }[];
};

export function toProductionItem(ligne: LigneEnregistree): ProductionItem {
  const { article, quantite, tauxTVA, niveauSuite, commentaire } = ligne;
  const sousArticles = ligne.sousArticles.map((option) => ({
    libelle: option.libelle,
    quantite: option.quantite,
  }));
  // A line without an article still gives an item, with an empty id and an undefined nom.
  return {
    article: { id: article?.id ?? '', nom: article?.libelle, sousArticles },
    quantity: quantite,
    tauxTva: tauxTVA,
    niveauSuite,
    commentaire,
  };
}
