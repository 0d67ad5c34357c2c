import type { Announced } from '../../tickets/copies/told';

/** What stands on a slip, and what must be taken back should it never come out. */
export type SlipContext = {
  readonly table: string | null;
  readonly numero: string | null;
  /** Its dishes, such as "2x Burger". */
  readonly plats: readonly string[];
  /** The ticket whose dishes count as told to this centre. */
  readonly ticketId?: string;
  readonly centreId?: string;
  readonly annonce?: readonly Announced[];
  /** The order's note had changed: this is what the centre knew of it. */
  readonly noteBefore?: string | null;
  /** The course that it asks for. */
  readonly suite?: number;
};
