import type { RailContext } from './RailContext';
import { SYSTEM_ACTIONS, type SystemAction } from './SYSTEM_ACTIONS';

/** What the operator may put on the rail. */
export function getConfigurableSystemActions({
  takeawayEnabled,
}: Pick<RailContext, 'takeawayEnabled'>): SystemAction[] {
  return SYSTEM_ACTIONS.filter(
    ({ id, pinned }) => !pinned && (takeawayEnabled || id !== 'toggle_order_type'),
  );
}
