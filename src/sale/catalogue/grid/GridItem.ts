import type { SerializedArticle } from '../../../data/preload/SerializedArticle';

/** Leads out of a folder. */
type BackItem = { readonly type: 'back'; readonly id: 'back'; readonly nom: string };

export type SubEcranItem = {
  readonly type: 'sub-ecran';
  /** Of its button, as `boutonId`. */
  readonly id: string;
  readonly boutonId: string;
  readonly nom: string;
  readonly couleur: string;
  readonly ordre: number;
};

export type ArticleItem = {
  readonly type: 'article';
  /** Of the article: two buttons may sell the same. */
  readonly id: string;
  readonly boutonId: string;
  /** What the button says, whatever the article is called. */
  readonly nom: string;
  readonly couleur: string;
  readonly boutonCouleurFond: string | null;
  readonly ordre: number;
  /** What one costs now; 0 for an article that isn't sold any more. */
  readonly prix: number;
  readonly prixType: string;
  readonly groupesOptions: SerializedArticle['groupesOptions'];
};

/** Adds a button in the edit mode. */
type AddItem = { readonly type: 'add'; readonly id: 'add'; readonly nom: string };

/** Stands for a button or a screen that is being made. */
export type PendingItem = { readonly type: 'pending'; readonly id: string; readonly nom: string };

/** One tile of the article grid. */
export type GridItem = BackItem | SubEcranItem | ArticleItem | AddItem | PendingItem;
