/*
 * Joins what is stored about the rail with the state of the cart, the operator, the window and the
 * cash session. These are reduced to yes-or-no facts, from which buildVisibleShortcuts makes the
 * tiles. The rail's being active depends on the stored entries and the permission alone, so it can
 * be active while no tile is visible.
 */
import { useMemo, useReducer } from 'react';
import { shallowEqual } from '../../cart/shallowEqual';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { resoudreAffichageTiroir } from '../../cash_session/resoudreAffichageTiroir';
import { useSessionOuverte } from '../../cash_session/useSessionOuverte';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';
import { useCurrentOperator } from '../../operators/useCurrentOperator';
import { usePermissions } from '../../operators/usePermissions';
import { FloorPlanService } from '../../tables/FloorPlanService';
import { useWindow } from '../../ui/useWindow';
import { useCatalogEditAccess } from '../catalogue/edit/useCatalogEditAccess';
import { buildVisibleShortcuts } from './buildVisibleShortcuts';
import { isRailActive } from './isRailActive';
import { railData } from './railData';

/**
 * An active floor plan without a single table doesn't count as available.
 */
const hasFloorPlan = remembered(
  ['Configuration', 'Salle', 'ElementPlan'],
  () => FloorPlanService.isActive() && FloorPlanService.aAuMoinsUneTable(),
);

/** The action rail as it is set up, and its tiles as the cart, the operator and the register allow them now. */
export function useActionRailConfig() {
  const { entries, remisesById, side, takeawayEnabled, cashDrawerMode } = useRemembered(railData);
  const sessionOuverte = useSessionOuverte();
  const floorPlanAvailable = useRemembered(hasFloorPlan);
  // Nobody reads the number; raising it is what makes the component render again.
  const [, reload] = useReducer((readings: number) => readings + 1, 0);
  const { isTablet } = useWindow();
  const { canEnter: catalogEditAvailable } = useCatalogEditAccess();
  const { hasPermission } = usePermissions(useCurrentOperator()?.id);
  // The selector builds a new object each time, so shallowEqual is needed to keep the former one
  // while its fields are equal. When the subtotal goes from 4.5 to 9, hasAmount stays true and the
  // tiles needn't be built again.
  const cart = useTicketSelector(
    ({ currentPendingTicketId, hasItems, subtotal, tableNumber, orderType }) => ({
      hasPending: currentPendingTicketId !== null,
      hasItems,
      hasAmount: subtotal > 0,
      hasTable: tableNumber !== null,
      orderType,
    }),
    shallowEqual,
  );

  const cashSessionVisible = resoudreAffichageTiroir({
    mode: cashDrawerMode,
    isTablet,
    sessionOuverte,
  }).toucheRail;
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
