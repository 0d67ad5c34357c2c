import { formatQuantite } from '../../data/formatQuantite';
import type { Announced } from '../../tickets/copies/told';
import { productionKey } from '../../tickets/sent/productionKey';

type Texte = string | null;

/** A dish to prepare: a line of the cart, or one of a stored ticket. */
export type ProductionItem = {
  readonly article: {
    readonly id: string;
    readonly nom?: Texte;
    readonly libelle?: Texte;
    /** The chosen options. */
    readonly sousArticles?: readonly { readonly libelle?: Texte; readonly quantite?: number | null }[] | null;
  };
  readonly quantity: number;
  readonly tauxTva?: number | null;
  readonly niveauSuite?: number | null;
  readonly commentaire?: Texte;
  /** Who has it on paper, by their ids; without them its category says who makes it. */
  readonly centres?: readonly string[] | undefined;
};

/** A dish for a station, and the portions of the order that it stands for. */
export type Wish = ProductionItem & { readonly annonce?: readonly Announced[] };

/** What a slip tells of the ticket that it belongs to. */
export type TicketDeProduction = {
  readonly id: string;
  readonly numero?: Texte;
  readonly table?: Texte;
  readonly caissier?: Texte;
  /** Allergies, requests and the like. */
  readonly commentaire?: Texte;
  readonly utilisateur?: { readonly nom?: Texte; readonly prenom?: Texte } | null;
};

/** As a slip names it, such as "2x Burger". */
export function platDe({ article, quantity }: ProductionItem): string {
  return `${formatQuantite(quantity)}x ${article.nom || article.libelle || 'Article'}`;
}

/** As it stands in the kitchen, such as "2x BURGER". */
export function platEnCuisine(item: ProductionItem): string {
  const { nom, libelle } = item.article;
  return platDe({ ...item, article: { ...item.article, nom: (nom || libelle || 'Article').toUpperCase() } });
}

/** The name under which the ticket records how much of it was sent. */
export function getItemKey({ article, tauxTva }: ProductionItem): string {
  return productionKey({ articleId: article.id, tauxTva, options: article.sousArticles });
}
