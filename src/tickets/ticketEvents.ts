import { Emitter } from '../platform/Emitter';

type TicketEvents = {
  /** A ticket was stored or changed of which the back office keeps a copy. */
  changed: { readonly id: string };
  /** What another register has told of an order was joined with what is known here; it's being written. */
  joined: { readonly orderId: string };
  /** This register's own sales come back from another one: the back office may never have had them. */
  cameBack: undefined;
  /** The backup lacks something now. */
  unsaved: undefined;
};

/** What becomes of stored tickets, for those who keep copies of them elsewhere. */
export const ticketEvents = new Emitter<TicketEvents>();
