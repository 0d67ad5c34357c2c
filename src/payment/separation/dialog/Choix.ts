import type { PartItem } from '../PartItem';

/** What can be put into a part with one tap: a line, a share of one, or all that a guest owes. */
export type Choix = {
  readonly id: string;
  /** Stands before the name: how many units, or which guest. */
  readonly nombre: string;
  readonly nom: string;
  /** The chosen options: they tell lines of one article apart. */
  readonly options?: string;
  readonly total: number;
  readonly items: readonly PartItem[];
};
