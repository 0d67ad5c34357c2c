import { useRemembered } from '../../data/useRemembered';
import { useCurrentOperator } from '../../operators/useCurrentOperator';
import { usePermissions } from '../../operators/usePermissions';
import { isRailActive } from './isRailActive';
import { railData } from './railData';

/** Whether there is an action rail, and where; for those who needn't hear of each change of its tiles. */
export function useRailPlace(): { active: boolean; side: 'left' | 'right' } {
  const { entries, side } = useRemembered(railData);
  const canConfigure = usePermissions(useCurrentOperator()?.id).hasPermission('CONFIGURATION_MODIFIER');
  return { active: isRailActive({ entries, canConfigure }), side };
}
