import type { OrderType } from '../../cart/TicketState';
import type { SystemAction } from './SYSTEM_ACTIONS';

/** The tile names the order type that a press switches to. */
export function resolveOrderTypeTile(orderType: OrderType): Pick<SystemAction, 'icon' | 'labelKey'> {
  return orderType === 'takeAway'
    ? { icon: 'restaurant-outline', labelKey: 'ticket.components.actionRail.actions.switchToDineIn' }
    : { icon: 'bag-handle-outline', labelKey: 'ticket.components.actionRail.actions.switchToTakeaway' };
}
