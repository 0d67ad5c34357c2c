import type { Sent } from '../../tickets/sent/sentQuantities';

/** What stands on a slip, and what must be taken back should it never come out. */
export type SlipContext = {
  readonly table: string | null;
  readonly numero: string | null;
  /** Its dishes, such as "2x Burger". */
  readonly plats: readonly string[];
  /** The order that counts the dishes as told to this centre. */
  readonly ticketId?: string;
  readonly centreId?: string;
  readonly annonce?: Sent;
  /** The course that it asks for. */
  readonly suite?: number;
};
