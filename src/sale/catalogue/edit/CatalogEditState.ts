/** What is being moved: the next tap says with what it changes places. */
export type CatalogMoveSource =
  | { readonly kind: 'ecran'; readonly ecranId: string }
  | { readonly kind: 'article' | 'subEcran'; readonly boutonId: string };

/** The stored button behind a tile. */
export type CatalogEditButton = {
  readonly boutonId: string;
  readonly kind: 'article' | 'subEcran';
  readonly idArticle: string | null;
  readonly libelle: string;
  readonly couleur: string;
};

/** What a gesture on the catalogue asks of whoever makes the edits. */
export type CatalogEditRequest =
  | { readonly kind: 'add'; readonly ecranId: string; readonly parentId: string }
  | { readonly kind: 'editArticle'; readonly articleId: string }
  | { readonly kind: 'swap'; readonly boutonIdA: string; readonly boutonIdB: string }
  | { readonly kind: 'swapEcran'; readonly ecranIdA: string; readonly ecranIdB: string }
  | { readonly kind: 'addEcran' }
  | { readonly kind: 'buttonMenu'; readonly button: CatalogEditButton }
  | {
      readonly kind: 'ecranMenu';
      readonly ecran: { readonly id: string; readonly nom: string; readonly couleur: string };
    };

type TilePatch = { readonly nom?: string; readonly couleur?: string; readonly ordre?: number };

/** What an edit changes on the screen. */
export type PendingEdit =
  | {
      readonly kind: 'patchArticle';
      readonly articleId: string;
      readonly patch: { readonly nom?: string; readonly prix?: number; readonly prixType?: string };
    }
  | { readonly kind: 'patchBouton'; readonly boutonId: string; readonly patch: TilePatch }
  | { readonly kind: 'patchEcran'; readonly ecranId: string; readonly patch: TilePatch }
  | { readonly kind: 'createTile'; readonly scope: 'barre'; readonly libelle: string }
  | {
      readonly kind: 'createTile';
      readonly scope: 'grille';
      readonly ecranId: string;
      readonly parentId?: string | null;
      readonly libelle: string;
    }
  | { readonly kind: 'deleteEcran'; readonly ecranId: string }
  | { readonly kind: 'deleteBouton'; readonly boutonId: string };

/** An edit that is drawn as done before the stored data shows it. */
export type CatalogPendingOp = PendingEdit & {
  /** Of the operator's action, which may touch several tiles. */
  readonly opId: string;
};

/** The catalogue edit mode, in which taps change the catalogue instead of selling. */
export type CatalogEditState = {
  readonly active: boolean;
  readonly moveSource: CatalogMoveSource | null;
  /** Waits until whoever makes the edits takes it. */
  readonly request: CatalogEditRequest | null;
  readonly pending: readonly CatalogPendingOp[];
};
