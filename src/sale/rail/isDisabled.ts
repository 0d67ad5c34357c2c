/*
 * Only an action marked disabledWhenTable is held back by a table.
 */
import type { RailContext } from './RailContext';
import type { SystemAction } from './SYSTEM_ACTIONS';

export function isDisabled({ disabledWhenTable = false }: SystemAction, { hasTable }: RailContext): boolean {
  return disabledWhenTable && hasTable;
}
