import { arrondiDevise } from '../../data/money/getDeviseActive';
import { exactAmount } from '../../data/money/roundToStep';
import { isSameQuantity } from '../../data/quantities';
import { prixDeLigne } from '../prixDeLigne';
import { productionKey } from '../sent/productionKey';
import type { TicketSyncPayload } from '../toSyncPayload';

type Ligne = TicketSyncPayload['lignes'][number];
type Option = Ligne['sousArticles'][number];

/** A line of an order without what is its own: its id and its place. */
export type Dish = Omit<
  Ligne,
  'id' | 'quantiteEnAttente' | 'ordre' | 'idLigneMere' | 'infos' | 'sousArticles'
> & { readonly sousArticles: readonly Omit<Option, 'id' | 'dateCreation'>[] };

type Stored = {
  readonly article: { readonly id: string } | null;
  readonly quantite: number;
  readonly prixUnitaire: number;
  readonly prixTotal: number;
  readonly tva: { readonly id: string } | null;
  readonly tauxTVA: number;
  readonly montantTVA: number;
  readonly remise: number | null;
  readonly typeLigne: string;
  readonly niveauSuite: number;
  readonly commentaire: string | null;
  readonly sousArticles: readonly Omit<Option, 'id' | 'dateCreation'>[];
};

const dishOption = (option: Omit<Option, 'id' | 'dateCreation'>) => ({
  libelle: option.libelle,
  quantite: option.quantite,
  prixUnitaire: option.prixUnitaire,
  ordre: option.ordre,
  numeroGroupe: option.numeroGroupe,
  articleId: option.articleId,
  tauxTVA: option.tauxTVA,
  montantTVA: option.montantTVA,
  montantTTC: option.montantTTC,
});

export function dishOfLine(ligne: Stored): Dish {
  return {
    articleId: ligne.article?.id ?? null,
    quantite: ligne.quantite,
    prixUnitaire: ligne.prixUnitaire,
    prixTotal: ligne.prixTotal,
    tvaId: ligne.tva?.id ?? null,
    tauxTva: ligne.tauxTVA,
    montantTva: ligne.montantTVA,
    remise: ligne.remise || null,
    typeLigne: ligne.typeLigne,
    niveauSuite: ligne.niveauSuite,
    commentaire: ligne.commentaire,
    sousArticles: ligne.sousArticles.map(dishOption),
  };
}

/** Dishes never change, and their names are asked for over and over. */
function remember(nameOf: (dish: Dish) => string): (dish: Dish) => string {
  const names = new WeakMap<Dish, string>();
  return (dish) => {
    const known = names.get(dish);
    if (known !== undefined) return known;
    const name = nameOf(dish);
    names.set(dish, name);
    return name;
  };
}

/** What tells two dishes apart. A new member doesn't compile before somebody has decided. */
const TELLS_APART: Record<keyof Dish, boolean> = {
  articleId: true,
  quantite: false,
  prixUnitaire: true,
  prixTotal: false,
  tvaId: false,
  tauxTva: true,
  montantTva: false,
  remise: true,
  typeLigne: false,
  niveauSuite: true,
  commentaire: true,
  sousArticles: true,
};
const NAMES = (Object.keys(TELLS_APART) as (keyof Dish)[]).filter((name) => TELLS_APART[name]);

/** Two dishes with one key are sold alike in every respect, and stand on one line. */
export const keyOfDish = remember((dish) => {
  const { tauxTva, quantite, remise, commentaire, sousArticles } = dish;
  const compared = {
    ...dish,
    tauxTva: tauxTva.toFixed(1),
    remise: Boolean(remise) && exactAmount(remise! / quantite),
    // Without its options.
    prixUnitaire: exactAmount(prixDeLigne(dish).prixUnitaireBase),
    commentaire: commentaire || null,
    sousArticles: sousArticles
      .map((option) =>
        JSON.stringify([
          option.articleId,
          option.libelle,
          option.quantite,
          option.prixUnitaire,
          option.tauxTVA,
        ]),
      )
      .sort(),
  };
  return JSON.stringify(NAMES.map((name) => compared[name]));
});

/** The name under which a ticket records how much of it was sent; none once its article is deleted. */
export function productionKeyOfDish({ articleId, tauxTva, sousArticles }: Dish): string | null {
  const options = sousArticles.map(({ libelle, quantite }) => ({ libelle, quantite }));
  return articleId && productionKey({ articleId, tauxTva, options });
}

/** What the kitchen makes alike: neither note nor VAT nor price makes another dish. */
export const kitchenKey = remember((dish) => productionKeyOfDish({ ...dish, tauxTva: 0 }) ?? keyOfDish(dish));

/** What a line of this quantity costs: as it was sold, or by the price of one unit. */
export function totalOfDish(dish: Dish, quantity: number): number {
  const { quantite, prixTotal, remise } = dish;
  if (isSameQuantity(quantite, quantity)) return prixTotal;
  const price = exactAmount(prixDeLigne(dish).prixUnitaire * quantity);
  const reduction = ((remise ?? 0) / quantite) * quantity;
  return arrondiDevise(exactAmount(price - (price >= 0 ? Math.min(reduction, price) : reduction)));
}
