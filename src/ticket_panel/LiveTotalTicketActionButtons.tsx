/*
 * Connects the action buttons to live data, so that the parent passes just handlers and layout.
 * What concerns the open cart comes from the ticket store, and the waiting orders and quick
 * payment mode come from remembered queries on the database.
 */
import { type ComponentProps, memo } from 'react';
import type { CalledCourses } from '../cart/courses/courses';
import { useTicketSelector } from '../cart/useTicketSelector';
import { remembered } from '../data/remembered';
import { useRemembered } from '../data/useRemembered';
import { ModePaiementService } from '../payment_modes/ModePaiementService';
import { EN_ATTENTE } from '../tickets/orders/pendingTickets';
import { nextCourse } from '../tickets/sent/nextCourse';
import { useWindow } from '../ui/useWindow';
import { TicketActionButtons } from './TicketActionButtons';

/**
 * The props worked out here are taken out of the type, so a caller can't pass them as well.
 */
type Props = Omit<
  ComponentProps<typeof TicketActionButtons>,
  | 'hasItems'
  | 'tableNumber'
  | 'waitingOrders'
  | 'isRefund'
  | 'defaultPaymentModeLabel'
  | 'isMobile'
  | 'suiteCallVisible'
  | 'suiteCallNext'
> & {
  /** The courses that were called; null while courses aren't managed. */
  suitesAppelees?: CalledCourses | null;
};

/**
 * Undefined when there is no quick payment mode. The list names the tables the answer is read
 * from.
 */
const quickModeLabel = remembered(
  ['ModePaiement', 'Configuration'],
  () => ModePaiementService.getQuickPaymentMode()?.libelle,
);
/**
 * Defined once for the module, as is the label above, so a new render doesn't create the query
 * again.
 */
const waitingOrders = remembered(['Ticket'], (realm) => realm.all('Ticket').where(EN_ATTENTE).count());

/** The buttons for the open cart as it stands. */
export const LiveTotalTicketActionButtons = memo(function LiveTotalTicketActionButtons({
  suitesAppelees = null,
  ...props
}: Props) {
  // Each selector gives a single value, so a total going from 10 to 12 leaves isRefund at false.
  const isStored = useTicketSelector((cart) => cart.currentPendingTicketId !== null);
  return (
    <TicketActionButtons
      {...props}
      hasItems={useTicketSelector((cart) => cart.hasItems)}
      tableNumber={useTicketSelector((cart) => cart.tableNumber)}
      waitingOrders={useRemembered(waitingOrders)}
      isRefund={useTicketSelector((cart) => cart.total < 0)}
      defaultPaymentModeLabel={useRemembered(quickModeLabel)}
      suiteCallVisible={isStored}
      suiteCallNext={useTicketSelector((cart) => (suitesAppelees ? nextCourse(cart, suitesAppelees) : null))}
      isMobile={!useWindow().isWide}
    />
  );
});
