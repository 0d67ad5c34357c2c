import type { OrderType } from '../../cart/TicketState';

/** What decides which tiles the action rail offers. */
export type RailContext = {
  /** The cart edits a stored ticket. */
  readonly hasPending: boolean;
  readonly hasItems: boolean;
  /** The lines cost something, from which a discount can be taken. */
  readonly hasAmount: boolean;
  readonly hasTable: boolean;
  readonly takeawayEnabled: boolean;
  readonly orderType: OrderType;
  readonly cashSessionVisible: boolean;
  readonly floorPlanAvailable: boolean;
  readonly catalogEditAvailable: boolean;
};
