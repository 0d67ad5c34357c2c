import type { CartItem } from '../../cart/CartItem';
import type { RemiseGlobale } from '../../cart/CartTotals';
import type { PaymentEntry } from '../../cart/paiements/PaymentEntry';
import type { Ticket } from '../../data/records';

export type Panier = {
  readonly items: readonly CartItem[];
  /** With the VAT, after every discount. */
  readonly total: number;
  readonly tax: number;
  /** Before the discount on the whole cart. */
  readonly subtotal: number;
  /** The `cartId` of the cart, which is thus sold only once; null for what isn't the cart. */
  readonly cartId: string | null;
  readonly currentPendingTicketId?: string | null;
  readonly tableNumber?: string | null;
  readonly montantRemise?: number;
  readonly note?: string | null;
};

export type Finalisation = Panier & {
  readonly paiements: readonly PaymentEntry[];
  readonly renduMonnaie?: number;
  /** 0 stores a ticket that is paid later. */
  readonly caisseId?: number;
  readonly remiseGlobale?: RemiseGlobale | null;
  readonly niveauCourant?: number | null;
  readonly skipProduction?: boolean;
  /** Writes what must be stored together with the ticket, or not at all. */
  readonly alongside?: (ticket: Ticket) => void;
};
