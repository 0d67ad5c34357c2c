import type { SystemActionId } from './SYSTEM_ACTIONS';

/** One configured tile, as it is stored. */
export type RailEntry =
  | { readonly type: 'system'; readonly action: SystemActionId }
  | { readonly type: 'remise'; readonly remiseId: string };
