type Decimal = number | null;

export type OptionData = {
  readonly libelle?: string | null;
  /** For each unit of the line. */
  readonly quantite?: Decimal;
  readonly prixUnitaire?: Decimal;
  readonly ordre?: number | null;
  readonly articleId?: string | null;
  readonly tauxTVA?: Decimal;
  readonly montantTVA?: Decimal;
  readonly montantTTC?: Decimal;
};

export type LigneData = {
  readonly id: string;
  /** Its id is looked up in the catalogue; the line is stored also when the article is gone. */
  readonly article: { readonly id: string };
  readonly quantite?: Decimal;
  readonly quantiteEnAttente?: Decimal;
  readonly customPrice?: Decimal;
  readonly price?: Decimal;
  readonly prixUnitaire?: Decimal;
  readonly prixTotal?: Decimal;
  readonly tauxTVA?: Decimal;
  readonly montantTVA?: Decimal;
  readonly remise?: Decimal;
  readonly ordre?: number | null;
  readonly typeLigne?: string | null;
  readonly niveauSuite?: number | null;
  readonly commentaire?: string | null;
  readonly tva?: { readonly id?: string | null } | null;
  readonly sousArticles?: readonly OptionData[] | null;
};

export type RecuData = {
  readonly id: string;
  readonly receiptClient?: string | null;
  readonly receiptMerchant?: string | null;
  readonly actionCode?: string | null;
  readonly timestamp?: Date | null;
  readonly applicationLabel?: string | null;
  readonly brandName?: string | null;
  readonly paymentSolutionReference?: string | null;
  readonly terminalIdentifier?: string | null;
  readonly authorizedAmount?: Decimal;
  readonly tipAmount?: Decimal;
  readonly dateCreation?: Date | null;
};

export type PaiementData = {
  readonly id: string;
  /** In the active currency; negative for money given back. */
  readonly montant?: Decimal;
  readonly date?: Date | null;
  readonly modePaiementId?: string | null;
  /** "normal", "retour" or "pourboire". */
  readonly typePaiement?: string | null;
  readonly montantDevise?: Decimal;
  readonly devise?: string | null;
  readonly tauxChange?: Decimal;
  readonly renduDevise?: Decimal;
  readonly renduCHF?: Decimal;
  /** Missing until it is stored for the first time. */
  readonly sessionCaisseId?: string | null;
  /** Missing until then, too. */
  readonly typeMode?: string | null;
  readonly recusCB?: readonly RecuData[] | null;
};

/**
 * A ticket on its way into the database. On a ticket that is stored already, a member that is missing stays as it
 * is; one that is null mostly empties what is stored.
 */
export type TicketData = {
  readonly id?: string | null;
  readonly numero?: string | null;
  readonly dateCreation?: Date | null;
  readonly dateModification?: Date | null;
  readonly dateComptable?: Date | null;
  readonly statut?: string | null;
  readonly totalHT?: Decimal;
  readonly totalTVA?: Decimal;
  readonly totalTTC?: Decimal;
  readonly remise?: Decimal;
  readonly remiseType?: string | null;
  readonly remiseValeur?: Decimal;
  readonly remiseLibelle?: string | null;
  readonly commentaire?: string | null;
  /** The operator's name. */
  readonly caissier?: string | null;
  readonly utilisateurId?: string | null;
  /** 0 for a ticket that isn't paid yet, else the code of the register that sold it. */
  readonly codecaisse?: number | null;
  readonly termine?: number | null;
  readonly table?: string | number | null;
  readonly compteurImpressionsTicket?: number | null;
  readonly compteurImpressionsNote?: number | null;
  readonly niveauCourant?: number | null;
  readonly suitesAppelees?: string | null;
  readonly sessionCaisseId?: string | null;
  readonly lignes?: readonly LigneData[] | null;
  readonly paiements?: readonly PaiementData[] | null;
};
