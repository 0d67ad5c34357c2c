import { memo, useEffect, useRef } from 'react';
import { shallowEqual } from '../../cart/shallowEqual';
import type { OrderType } from '../../cart/TicketState';
import { useTicketActions } from '../../cart/useTicketActions';
import { useTicketSelector } from '../../cart/useTicketSelector';

type Props = { takeawayModeEnabled: boolean; defaultOrderType: OrderType };

/**
 * Gives the first cart, and each one after a cart was emptied or has left its table, the order type that the register
 * begins with; an empty cart follows when that changes. What is chosen afterwards stays. Draws nothing.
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
  const before = useRef({ hasItems: false, hasTable: false, given: '' });

  useEffect(() => {
    const usual = takeawayModeEnabled ? defaultOrderType : 'dineIn';
    const { hasItems: hadItems, hasTable: hadTable, given } = before.current;
    const applies = !hasTable && !hasItems && (hadItems || hadTable || given !== usual);
    before.current = { hasItems, hasTable, given: applies ? usual : given };
    if (applies && orderType !== usual) setOrderType(usual);
  }, [takeawayModeEnabled, defaultOrderType, hasItems, hasTable, orderType, setOrderType]);
  return null;
});
