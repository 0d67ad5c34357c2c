import type { RailContext } from './RailContext';
import type { SystemAction } from './SYSTEM_ACTIONS';

export function isAvailable({ needs = [] }: SystemAction, context: RailContext): boolean {
  return needs.every((need) => context[need]);
}
