import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { remembered } from '../data/remembered';
import { useRemembered } from '../data/useRemembered';
import { useTranslation } from '../i18n/useTranslation';
import { isInCart } from '../payment/moves/ordersOfCart';
import { settleMoney } from '../payment/moves/settleMoney';
import { TicketLoadingService } from '../payment/TicketLoadingService';
import { remisesGlobalesDifferentes, resumerCommande } from '../tickets/orders/mergeOrders';
import { useToast } from '../ui/toasts/useToast';

type Choice = {
  /** The operator gave up, or the merge failed: no table is opened. */
  readonly annule: boolean;
  /** Null for the only order of the table. */
  readonly ticketId: string | null;
};

/** Stores and leaves the order that the cart edits, before it joins another one. False when the cart must stay. */
type LeaveOrder = () => Promise<boolean>;

/** An order may be paid or changed elsewhere while the question stands. */
const ordersOf = (table: string) =>
  remembered(['Ticket', 'LigneTicket'], () => {
    const tickets = TicketLoadingService.findPendingTicketsForTable(table);
    return {
      commandes: tickets.map(resumerCommande),
      remisesDifferentes: remisesGlobalesDifferentes(tickets),
    };
  });
const noOrders: ReturnType<typeof ordersOf> = remembered([], () => ({
  commandes: [],
  remisesDifferentes: false,
}));

/** Asks, before a table is opened, which of its orders is meant when it has several. */
export function useDoublonTable() {
  const { t } = useTranslation();
  const { showError } = useToast();
  const [tableNumber, setTableNumber] = useState<string | null>(null);
  const orders = useRemembered(
    useMemo(() => (tableNumber === null ? noOrders : ordersOf(tableNumber)), [tableNumber]),
  );
  const [fusionEnCours, setFusionEnCours] = useState(false);
  const answer = useRef<((choice: Choice) => void) | null>(null);
  const leaveOrder = useRef<LeaveOrder | undefined>(undefined);

  function close(choice: Choice): void {
    const resolve = answer.current;
    answer.current = null;
    setTableNumber(null);
    setFusionEnCours(false);
    resolve?.(choice);
  }
  const cancel = () => close({ annule: true, ticketId: null });

  // Whoever waits for the answer must not wait for ever.
  useEffect(() => () => answer.current?.({ annule: true, ticketId: null }), []);

  const choisirTicketSiDoublon = useCallback(async (table: string, leave?: LeaveOrder): Promise<Choice> => {
    if (TicketLoadingService.findPendingTicketsForTable(table).length < 2)
      return { annule: false, ticketId: null };
    answer.current?.({ annule: true, ticketId: null });
    setTableNumber(table);
    leaveOrder.current = leave;
    return new Promise((resolve) => {
      answer.current = resolve;
    });
  }, []);

  async function mayMerge(table: string): Promise<boolean> {
    const ids = TicketLoadingService.findPendingTicketsForTable(table).map(({ id }) => id);
    if (ids.some(isInCart) && (await leaveOrder.current?.()) === false) return false;
    return settleMoney(ids);
  }

  async function merge(table: string): Promise<void> {
    setFusionEnCours(true);
    if (!(await mayMerge(table))) {
      setFusionEnCours(false);
      return;
    }
    const merged = await TicketLoadingService.fusionnerTicketsDeTable(table);
    if (merged.success) {
      close({ annule: false, ticketId: merged.ticketId });
      return;
    }
    const isLocked = !merged.success && merged.error === 'table_verrouillee';
    showError(
      isLocked
        ? t('ticket.components.doublonTable.tableVerrouillee', { table, device: merged.deviceName ?? '' })
        : t('ticket.components.doublonTable.erreurFusion'),
    );
    cancel();
  }

  return {
    choisirTicketSiDoublon,
    dialogDoublonProps: {
      visible: tableNumber !== null,
      tableNumber,
      ...orders,
      fusionEnCours,
      onOuvrir: (ticketId: string) => close({ annule: false, ticketId }),
      onFusionner: () => {
        if (tableNumber !== null && !fusionEnCours) void merge(tableNumber);
      },
      onAnnuler: cancel,
    },
  };
}
