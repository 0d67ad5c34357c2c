import { useEffect } from 'react';
import { SuiteService } from '../cart/courses/SuiteService';
import { useTranslation } from '../i18n/useTranslation';
import { TicketService } from '../tickets/TicketService';
import { useToast } from '../ui/toasts/useToast';
import { onPrintFailure } from './printFailures';
import type { SlipContext } from './slips/SlipContext';
import { type ShownSlip, slipQueue } from './slips/slipQueue';

const UNTIL_READ = { duration: 'persistent', survivesLogout: true } as const;

/** The slips of one order for one printer, told of together. */
function byOrder<S extends ShownSlip>(slips: readonly S[]): Map<string, S[]> {
  const orders = new Map<string, S[]>();
  for (const slip of slips) {
    const { ticketId, table, suite } = slip.contexte;
    const order = JSON.stringify([slip.imprimanteId, ticketId ?? table, suite]);
    orders.set(order, [...(orders.get(order) ?? []), slip]);
  }
  return orders;
}

/** Says which slips wait for their printer, until they have come out, and which prints will never come. */
export function PrintToasts() {
  const { t } = useTranslation();
  const { showError, showWarning, removeToast } = useToast();

  useEffect(() => {
    function describe({ table, numero, suite }: SlipContext, slips: readonly ShownSlip[]): string {
      const order = table
        ? t('settings.multiCaisse.printRelay.detailsTable', { table })
        : t('settings.multiCaisse.printRelay.detailsTicket', { numero: numero ?? '?' });
      const course = suite === undefined ? [] : [SuiteService.getLibelle(suite)];
      const plats = slips.flatMap(({ contexte }) => contexte.plats);
      const text = `${[order, ...course].join(', ')} : ${plats.join(', ')}`;
      return text.charAt(0).toUpperCase() + text.slice(1);
    }

    /** An open order can be sent again; a sale can't. */
    function wayOut({ ticketId, suite }: SlipContext): string {
      if (suite !== undefined) return t('printing.slips.callAgain');
      const isOpen = ticketId && TicketService.getTicketById(ticketId)?.termine === 0;
      return t(isOpen ? 'printing.slips.sendAgain' : 'printing.slips.sayIt');
    }

    const shown = new Map<string, { readonly toast: string; readonly text: string }>();
    function follow(): void {
      const waiting = byOrder(slipQueue.waiting);
      for (const [order, { toast }] of [...shown])
        if (!waiting.has(order)) {
          removeToast(toast);
          shown.delete(order);
        }
      for (const [order, slips] of waiting) {
        const { contexte, imprimante } = slips[0]!;
        const text = `${describe(contexte, slips)}. ${t('printing.slips.comesLater')}`;
        const before = shown.get(order);
        if (before?.text === text) continue;
        if (before) removeToast(before.toast);
        const toast = showWarning(text, t('printing.slips.noAnswer', { imprimante }), UNTIL_READ);
        shown.set(order, { toast, text });
      }
      for (const slips of byOrder(slipQueue.takeLost()).values()) {
        const { contexte, imprimante, isUnsure } = slips[0]!;
        const text = `${describe(contexte, slips)}. ${wayOut(contexte)}`;
        const title = t(isUnsure ? 'printing.slips.unsure' : 'printing.slips.lost', { imprimante });
        showWarning(text, title, UNTIL_READ);
      }
    }
    follow();
    const end = slipQueue.onChange(follow);
    return () => {
      end();
      for (const { toast } of shown.values()) removeToast(toast);
    };
  }, [t, showWarning, removeToast]);

  useEffect(
    () =>
      onPrintFailure(({ what, numero, imprimante }) =>
        showError(
          what === 'drawer'
            ? t('topBar.errors.cashDrawerFailed')
            : t('printing.receiptFailed', { numero: numero ?? '' }),
          t('printing.slips.noAnswer', { imprimante }),
        ),
      ),
    [t, showError],
  );
  return null;
}
