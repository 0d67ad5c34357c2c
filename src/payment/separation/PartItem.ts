import type { CartItem } from '../../cart/CartItem';

/** A line of a split bill, or an equal share of one: the second of three shares of a line L is "L#1". */
export type PartItem = CartItem & {
  /** The line that this is a share of. */
  readonly _sourceId?: string;
  readonly _shareIndex?: number;
  readonly _shareN?: number;
};
