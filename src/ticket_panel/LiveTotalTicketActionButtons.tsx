import { type ComponentProps, memo } from 'react';
import { remembered } from '../data/remembered';
import { useRemembered } from '../data/useRemembered';
import { ModePaiementService } from '../payment/ModePaiementService';
import { useTicketSelector } from '../sale/cart/useTicketSelector';
import { useWindow } from '../ui/useWindow';
import { TicketActionButtons } from './TicketActionButtons';

type Props = Omit<
  ComponentProps<typeof TicketActionButtons>,
  'hasItems' | 'tableNumber' | 'total' | 'defaultPaymentModeLabel' | 'isMobile'
>;

const quickModeLabel = remembered(
  ['ModePaiement', 'Configuration'],
  () => ModePaiementService.getQuickPaymentMode()?.libelle,
);

/** The buttons for the open cart as it stands. */
export const LiveTotalTicketActionButtons = memo(function LiveTotalTicketActionButtons(props: Props) {
  return (
    <TicketActionButtons
      {...props}
      hasItems={useTicketSelector((cart) => cart.hasItems)}
      tableNumber={useTicketSelector((cart) => cart.tableNumber)}
      total={useTicketSelector((cart) => cart.total)}
      defaultPaymentModeLabel={useRemembered(quickModeLabel)}
      isMobile={!useWindow().isWide}
    />
  );
});
