type Montant = number | null;
type Texte = string | null;

export type LigneAImprimer = {
  readonly quantite: number;
  /** Null once it is deleted from the catalogue. */
  readonly article: { readonly libelle?: Texte; readonly nom?: Texte } | null;
  readonly prixUnitaire: number;
  readonly prixTotal: number;
  readonly tauxTVA?: Montant;
  readonly remise?: Montant;
  readonly sousArticles?:
    | readonly {
        readonly libelle?: Texte;
        readonly quantite?: Montant;
        readonly prixUnitaire?: Montant;
        readonly tauxTVA?: Montant;
        readonly montantTTC?: Montant;
      }[]
    | null;
};

export type PaiementAImprimer = {
  readonly montant?: Montant;
  readonly modePaiementId?: Texte;
  /** "normal", "retour" or "pourboire". */
  readonly typePaiement?: Texte;
  readonly devise?: Texte;
  readonly montantDevise?: Montant;
  readonly tauxChange?: Montant;
  readonly recusCB?: readonly { readonly receiptClient?: Texte; readonly receiptMerchant?: Texte }[] | null;
};

/** What receipts and bills show alike. */
export type DocumentDeVente = {
  readonly caissier?: Texte;
  readonly commentaire?: Texte;
  readonly lignes: readonly LigneAImprimer[];
  readonly totalTTC: number;
  /** The discount on the whole ticket. */
  readonly remise?: Montant;
  readonly remiseType?: Texte;
  readonly remiseValeur?: Montant;
  readonly remiseLibelle?: Texte;
};

/** What a receipt shows of a ticket: a stored one serves as well as one that was just made. */
export type TicketAImprimer = DocumentDeVente & {
  readonly id: string;
  readonly numero: Texte;
  readonly dateCreation: Date;
  readonly annule?: boolean | null;
  readonly motifAnnulation?: Texte;
  readonly totalTVA: number;
  readonly totalHT: number;
  readonly paiements: readonly PaiementAImprimer[];
};

/** The bill of a cart. It has no id and no number as long as the cart was never saved. */
export type ProvisionalNote = DocumentDeVente & {
  readonly id?: Texte;
  readonly numero?: Texte;
  readonly dateCreation?: Date;
  readonly table?: string | number | null;
};
