import type { EcranCaisse } from '../../../data/preload/readEcransCaisse';
import type { PendingItem } from '../grid/GridItem';

/** One tab below the grid: a screen, one that is being made, or the way to make one. */
export type EcranTab =
  | (EcranCaisse & { readonly type: 'ecran' })
  | PendingItem
  | { readonly type: 'add'; readonly id: '__add_ecran__'; readonly nom: string };
