import type { FieldsOf } from '../../data/copyFields';

/** A payment mode as it was when the payment was taken. */
export type ModeChoisi = {
  readonly id: string;
  readonly libelle?: string;
  readonly type?: string;
  readonly actif?: boolean;
  readonly ordre?: number;
  readonly icone?: string;
  readonly library?: string | null;
  readonly devise?: string | null;
  readonly configuration?: string | null;
  readonly tpeEnabled?: boolean | null;
  readonly tpeType?: string | null;
};

/** One payment collected for the sale in progress. Each kind of payment fills in its own members. */
export type PaymentEntry = {
  /** Given when it is taken; the payment that is stored of it has the same. */
  readonly id?: string;
  readonly modePaiement?: ModeChoisi | null;
  /** When there is no copy of the mode. */
  readonly modePaiementId?: string | null;
  /** In the active currency; negative when money is given back. */
  readonly montant: number;
  readonly date?: Date;
  /** "pourboire" for a tip, which pays nothing of the bill. */
  readonly typePaiement?: string | null;
  /** As long as nobody knows whether it was made: the kind of terminal or app that was asked for it. */
  readonly askedAt?: string | null;
  /** Where that terminal was: another one of its kind knows nothing of the payment. */
  readonly askedHost?: string;
  /** The operator has said that it wasn't. Asked for the same once more, the terminal may know better. */
  readonly isDenied?: boolean;

  readonly devise?: string | null;
  readonly montantDevise?: number | null;
  /** What one unit of that currency is worth. */
  readonly tauxChange?: number | null;
  readonly renduDevise?: number | null;
  /** The change in the active currency, whichever that is. */
  readonly renduCHF?: number | null;
  /** The cash session that counted it, once it is stored. */
  readonly sessionCaisseId?: string | null;
  /** The type of its mode when it was stored. */
  readonly typeMode?: string | null;

  /** The terminal's receipts: text, or a structure that is stored as JSON. */
  readonly receiptClient?: unknown;
  readonly receiptMerchant?: unknown;
  readonly actionCode?: string | null;
  /** When the terminal took the card, in the terminal's own form. */
  readonly timestamp?: Date | string | number | null;
  readonly applicationLabel?: string | null;
  readonly brandName?: string | null;
  readonly paymentSolutionReference?: string | null;
  readonly terminalIdentifier?: string | null;
  readonly authorizedAmount?: number | null;
  /** In cents. */
  readonly tipAmount?: number | null;
  readonly zaziveDorTransactionId?: string | null;
  readonly zaziveDorIdempotentUuid?: string | null;
  readonly zaziveDorReference?: string | null;
  readonly zaziveDorAmount?: number | null;
  readonly zaziveDorTimestamp?: string | null;
  readonly zaziveDorCurrency?: string | null;
  readonly zaziveDorScheme?: string | null;
  readonly zaziveDorPaymentApplication?: unknown;

  /** The stored receipts of a payment that was loaded with its ticket: a refund needs their references. */
  readonly recusCB?: readonly FieldsOf<'RecuCB'>[];
};
