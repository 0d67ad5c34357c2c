/*
 * Turns the stored configuration into the tiles to show for the present cart and settings. Each
 * entry is looked up by id and becomes a tile or null, the pinned actions are appended, and nulls
 * and repeats are then removed.
 */
import { isAvailable } from './isAvailable';
import { isDisabled } from './isDisabled';
import type { RailContext } from './RailContext';
import type { RailEntry } from './RailEntry';
import type { RailShortcut, RemiseDuRail } from './RailShortcut';
import { resolveOrderTypeTile } from './resolveOrderTypeTile';
import { SYSTEM_ACTION_BY_ID } from './SYSTEM_ACTION_BY_ID';
import { SYSTEM_ACTIONS, type SystemAction } from './SYSTEM_ACTIONS';

/**
 * An id that matches no action gives null, as does an action whose needs are not met.
 */
function systemTile(action: SystemAction | undefined, context: RailContext): RailShortcut | null {
  if (!action || !isAvailable(action, context)) return null;
  const { id, icon, labelKey } = action;
  // The spread may replace the fields above it for the order type tile, but not `disabled`, which
  // comes after it.
  return {
    key: `system:${id}`,
    kind: 'system',
    action: id,
    icon,
    labelKey,
    ...(id === 'toggle_order_type' && resolveOrderTypeTile(context.orderType)),
    disabled: isDisabled(action, context),
  };
}

function remiseTile(remise: RemiseDuRail | undefined, { hasAmount }: RailContext): RailShortcut | null {
  // A discount that no longer exists, or one with no amount to reduce, is left out and not dimmed.
  if (!remise || !hasAmount) return null;
  const { id, libelle } = remise;
  return {
    key: `remise:${id}`,
    kind: 'remise',
    remiseId: id,
    icon: 'pricetags-outline',
    label: libelle,
    remise,
  };
}

/** The configured tiles that make sense now, in their order, and behind them the pinned ones. Each shows once. */
export function buildVisibleShortcuts(
  entries: readonly RailEntry[],
  remisesById: ReadonlyMap<string, RemiseDuRail>,
  context: RailContext,
): RailShortcut[] {
  const tiles = [
    ...entries.map((entry) =>
      entry.type === 'system'
        ? systemTile(SYSTEM_ACTION_BY_ID.get(entry.action), context)
        : remiseTile(remisesById.get(entry.remiseId), context),
    ),
    ...SYSTEM_ACTIONS.filter(({ pinned }) => pinned).map((action) => systemTile(action, context)),
  ].filter((tile) => tile !== null);
  // A `Map` keeps a key at its first position: with `cash_session search` configured, the pinned
  // copy at the end adds no second tile and the session stays first.
  return [...new Map(tiles.map((tile) => [tile.key, tile])).values()];
}
