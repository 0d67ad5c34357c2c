import { memo, useEffect, useRef } from 'react';
import { shallowEqual } from '../../cart/shallowEqual';
import type { OrderType } from '../../cart/TicketState';
import { useTicketActions } from '../../cart/useTicketActions';
import { useTicketSelector } from '../../cart/useTicketSelector';

type Props = { takeawayModeEnabled: boolean; defaultOrderType: OrderType };

/**
 * Gives the first cart, and each one after a cart was emptied or has left its table, the order type that the register
 * begins with. What is chosen afterwards stays. Draws nothing.
 */
export const OrderTypeDefault = memo(function OrderTypeDefault({
  takeawayModeEnabled,
  defaultOrderType,
}: Props) {
  const { setOrderType } = useTicketActions();
  const { hasItems, hasTable, orderType } = useTicketSelector(
    (cart) => ({
      hasItems: cart.hasItems,
      hasTable: cart.tableNumber !== null,
      orderType: cart.orderType,
    }),
    shallowEqual,
  );
  const before = useRef({ hasItems: false, hasTable: false, isFirst: true });

  useEffect(() => {
    const { hasItems: hadItems, hasTable: hadTable, isFirst } = before.current;
    const applies = takeawayModeEnabled && !hasTable && !hasItems && (hadItems || hadTable || isFirst);
    before.current = { hasItems, hasTable, isFirst: isFirst && !applies };
    if (applies && orderType !== defaultOrderType) setOrderType(defaultOrderType);
  }, [takeawayModeEnabled, defaultOrderType, hasItems, hasTable, orderType, setOrderType]);
  return null;
});
