export type ArticleDeVente = {
  readonly id: string;
  readonly libelle: string;
  readonly famille: { readonly id: string; readonly libelle: string } | null;
};

export type LigneDeVente = {
  /** Tells lines apart that have no article; others share one object with those that are alike. */
  readonly id: string;
  /** Null once it is deleted from the catalogue. */
  readonly article: ArticleDeVente | null;
  readonly quantite: number;
  readonly prixUnitaire: number;
  /** After the line's own discount. */
  readonly prixTotal: number;
  readonly remise: number | null;
  readonly tauxTVA: number;
  readonly sousArticles: readonly { readonly montantTTC: number; readonly tauxTVA: number }[];
};

export type PaiementDeVente = {
  readonly montant: number;
  readonly typePaiement: string | null;
  readonly mode: { readonly libelle: string; readonly type: string } | null;
  readonly devise: string | null;
  readonly montantDevise: number | null;
  readonly recusCB: readonly { readonly brandName: string | null }[];
};

/** What the reports need of a sale, as it was at the moment of its reading. */
export type Vente = {
  readonly id: string;
  readonly dateCreation: Date;
  readonly annule: boolean;
  readonly totalTTC: number;
  readonly remise: number | null;
  readonly caissier: string | null;
  readonly utilisateur: { readonly id: string; readonly nom: string; readonly prenom: string } | null;
  readonly lignes: readonly LigneDeVente[];
  readonly paiements: readonly PaiementDeVente[];
};
