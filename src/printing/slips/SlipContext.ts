import type { Announced } from '../../tickets/copies/told';
import type { SlipHead } from './generateProductionTicket';
import type { TicketDeProduction, Wish } from './ProductionItem';

export type SlipSource = {
  /** The same for all slips that were made of the same dishes. */
  readonly id: string;
  readonly wishes: readonly Wish[];
  readonly ticket: TicketDeProduction;
  readonly head: SlipHead;
};

/** What stands on a slip, and what must be taken back should it never come out. */
export type SlipContext = {
  readonly table: string | null;
  readonly numero: string | null;
  /** Its dishes, such as "2x Burger". */
  readonly plats: readonly string[];
  /** The ticket whose dishes count as told to this station. */
  readonly ticketId?: string;
  readonly centreId?: string;
  readonly annonce?: readonly Announced[];
  /** The order's note had changed: this is what the station knew of it. */
  readonly noteBefore?: string | null;
  /** What it was made of, to make it anew while it waits. */
  readonly source?: SlipSource;
  /** The course that it asks for. */
  readonly suite?: number;
};
