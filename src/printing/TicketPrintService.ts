type Montant = number | null;

/** What a receipt shows of a ticket: a stored one serves as well as one that was just made. */
export type TicketAImprimer = {
  readonly id: string;
  readonly numero: string | null;
  readonly dateCreation: Date;
  readonly caissier?: string | null;
  readonly commentaire?: string | null;
  readonly annule?: boolean | null;
  readonly motifAnnulation?: string | null;
  readonly totalTTC: number;
  readonly totalTVA: number;
  readonly totalHT: number;
  /** The discount on the whole ticket. */
  readonly remise?: Montant;
  readonly remiseType?: string | null;
  readonly remiseValeur?: Montant;
  readonly remiseLibelle?: string | null;
  readonly lignes: readonly {
    readonly quantite: number;
    readonly article: { readonly libelle: string; readonly prix: number } | null;
    readonly prixUnitaire: number;
    readonly prixTotal: number;
    readonly tauxTVA: number;
    readonly remise?: Montant;
    readonly sousArticles: readonly {
      readonly libelle?: string | null;
      readonly quantite?: Montant;
      readonly prixUnitaire?: Montant;
      readonly tauxTVA: number;
      readonly montantTTC: number;
    }[];
  }[];
  readonly paiements: readonly {
    readonly montant?: Montant;
    readonly modePaiementId?: string | null;
    readonly typePaiement?: string | null;
    readonly devise?: string | null;
    readonly montantDevise?: Montant;
    readonly tauxChange?: Montant;
    readonly recusCB?:
      | readonly { readonly receiptClient?: string | null; readonly receiptMerchant?: string | null }[]
      | null;
  }[];
};

/** The receipts. The register can't print any yet. */
export const TicketPrintService = {
  /** Tells whether the receipt was printed; never throws. */
  async printTicket(_ticket: TicketAImprimer): Promise<boolean> {
    return false;
  },
};
