import { useMemo, useReducer, useSyncExternalStore } from 'react';
import { CashSessionService } from '../../cash_session/CashSessionService';
import { resoudreAffichageTiroir } from '../../cash_session/resoudreAffichageTiroir';
import { useBoSyncTier } from '../../cloud/useBoSyncTier';
import { followTypes } from '../../data/followTypes';
import { useCatalogLock } from '../../data/useCatalogLock';
import { AuthService } from '../../operators/AuthService';
import { getCatalogEditAccess } from '../../operators/getCatalogEditAccess';
import { usePermissions } from '../../operators/usePermissions';
import { FloorPlanService } from '../../tables/FloorPlanService';
import { useWindow } from '../../ui/useWindow';
import { shallowEqual } from '../cart/shallowEqual';
import { useTicketSelector } from '../cart/useTicketSelector';
import { buildVisibleShortcuts } from './buildVisibleShortcuts';
import { isRailActive } from './isRailActive';
import { readRailData } from './readRailData';

const followRail = followTypes('Configuration', 'Remise');
const followSessions = followTypes('SessionCaisse');

/** The action rail as it is set up, and its tiles as the cart, the operator and the register allow them now. */
export function useActionRailConfig() {
  const { entries, remisesById, side, takeawayEnabled, cashDrawerMode } = useSyncExternalStore(
    followRail,
    readRailData,
  );
  const session = useSyncExternalStore(followSessions, CashSessionService.getSessionOuverte);
  const [, reload] = useReducer((readings: number) => readings + 1, 0);
  const { isTablet } = useWindow();
  const { tier } = useBoSyncTier();
  const catalogLocked = useCatalogLock();
  const { hasPermission } = usePermissions(AuthService.getCurrentUser()?.id);
  const cart = useTicketSelector(
    ({ currentPendingTicketId, hasItems, tableNumber, orderType }) => ({
      hasPending: currentPendingTicketId !== null,
      hasItems,
      hasTable: tableNumber !== null,
      orderType,
    }),
    shallowEqual,
  );

  const cashSessionVisible = resoudreAffichageTiroir({
    mode: cashDrawerMode,
    isTablet,
    sessionOuverte: session !== null,
  }).toucheRail;
  const floorPlanAvailable = FloorPlanService.isActive() && FloorPlanService.aAuMoinsUneTable();
  const catalogEditAvailable = getCatalogEditAccess({ tier, hasPermission, catalogLocked }).canEnter;
  const canConfigure = hasPermission('CONFIGURATION_MODIFIER');
  const shortcuts = useMemo(
    () =>
      buildVisibleShortcuts(entries, remisesById, {
        ...cart,
        takeawayEnabled,
        cashSessionVisible,
        floorPlanAvailable,
        catalogEditAvailable,
      }),
    [
      entries,
      remisesById,
      cart,
      takeawayEnabled,
      cashSessionVisible,
      floorPlanAvailable,
      catalogEditAvailable,
    ],
  );
  return { active: isRailActive({ entries, canConfigure }), side, shortcuts, canConfigure, reload };
}
