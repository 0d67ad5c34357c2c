/*
 * Holds what an action declares it needs against the facts of the moment.
 */
import type { RailContext } from './RailContext';
import type { SystemAction } from './SYSTEM_ACTIONS';

const NEEDS = [
  ['needsPending', 'hasPending'],
  ['needsItems', 'hasItems'],
  ['needsAmount', 'hasAmount'],
  ['needsTakeaway', 'takeawayEnabled'],
  ['needsTable', 'hasTable'],
  ['needsCashSession', 'cashSessionVisible'],
  ['needsFloorPlan', 'floorPlanAvailable'],
  ['needsCatalogEdit', 'catalogEditAvailable'],
] as const;

export function isAvailable(action: SystemAction, context: RailContext): boolean {
  // One unmet need is enough to refuse; an action that declares none is available everywhere.
  return NEEDS.every(([need, isThere]) => !action[need] || context[isThere]);
}
