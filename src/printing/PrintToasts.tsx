import { useEffect, useRef } from 'react';
import { SuiteService } from '../cart/courses/SuiteService';
import { labelled } from '../i18n/labelled';
import { useTranslation } from '../i18n/useTranslation';
import { abandonedPrintText } from '../mesh/abandonedPrintText';
import { TicketService } from '../tickets/TicketService';
import { UNTIL_READ } from '../ui/toasts/UNTIL_READ';
import { useToast } from '../ui/toasts/useToast';
import { onPrintFailure } from './printFailures';
import type { SlipContext } from './slips/SlipContext';
import { type LostSlip, type ShownSlip, slipQueue } from './slips/slipQueue';

/** So many orders are named; the kitchen sees the others when its printer answers. */
const MOST_ORDERS = 4;

function grouped<S extends ShownSlip>(slips: readonly S[], keyOf: (slip: S) => string): Map<string, S[]> {
  const groups = new Map<string, S[]>();
  for (const slip of slips) groups.set(keyOf(slip), [...(groups.get(keyOf(slip)) ?? []), slip]);
  return groups;
}

/** The same for the slips of one order for one printer. */
const orderOf = ({ imprimanteId, contexte: { ticketId, table, suite } }: ShownSlip) =>
  JSON.stringify([imprimanteId, ticketId ?? table, suite]);

/** Says which slips wait for their printer, until they have come out, and which prints will never come. */
export function PrintToasts() {
  const { t } = useTranslation();
  const { showError, showWarning, removeToast } = useToast();
  const lost = useRef<readonly { readonly toast: string; readonly slips: readonly LostSlip[] }[]>([]);

  useEffect(() => {
    function nameOf({ table, numero, suite }: SlipContext): string {
      const order = table
        ? t('settings.multiCaisse.printRelay.detailsTable', { table })
        : t('settings.multiCaisse.printRelay.detailsTicket', { numero: numero ?? '?' });
      const course = suite === undefined ? [] : [SuiteService.getLibelle(suite)];
      const text = [order, ...course].join(', ');
      return text.charAt(0).toUpperCase() + text.slice(1);
    }
    const dishesOf = (slips: readonly ShownSlip[]) =>
      slips.flatMap(({ contexte }) => contexte.plats).join(', ');

    /** An open order can be sent again; a sale can't. */
    function wayOut({ ticketId, suite }: SlipContext): string {
      if (suite !== undefined) return t('printing.slips.callAgain');
      const isOpen = ticketId && TicketService.getTicketById(ticketId)?.termine === 0;
      return t(isOpen ? 'printing.slips.sendAgain' : 'printing.slips.sayIt');
    }

    function describeAll(slips: readonly ShownSlip[]): string {
      const orders = [...grouped(slips, orderOf).values()];
      const named = orders
        .slice(-MOST_ORDERS)
        .map((own) => labelled(nameOf(own[0]!.contexte), dishesOf(own)));
      const count = orders.length - named.length;
      const others = count > 0 ? [t('printing.slips.more', { count })] : [];
      return [...others, ...named, t('printing.slips.comesLater')].join('\n');
    }

    /** By printer: one toast for each, which lies in the way of the next sale. */
    const shown = new Map<string, { readonly toast: string; readonly slips: ReadonlySet<ShownSlip> }>();
    let { renewals } = slipQueue;
    function follow(): void {
      const isCurrent = renewals === slipQueue.renewals;
      renewals = slipQueue.renewals;
      const waiting = grouped(slipQueue.waiting, ({ imprimanteId }) => imprimanteId);
      for (const [printer, { toast }] of [...shown])
        if (!waiting.has(printer)) {
          removeToast(toast);
          shown.delete(printer);
        }
      for (const [printer, slips] of waiting) {
        const before = shown.get(printer);
        // Whoever has closed it is told again only of something new, or of what was said and isn't wanted any more.
        if (isCurrent && before && slips.every((slip) => before.slips.has(slip))) continue;
        if (before) removeToast(before.toast);
        const title = t('printing.slips.noAnswer', { imprimante: slips[0]!.imprimante });
        const toast = showWarning(describeAll(slips), title, UNTIL_READ);
        shown.set(printer, { toast, slips: new Set(slips) });
      }
      for (const { toast, slips } of lost.current)
        if (!slips.some((slip) => slipQueue.isLost(slip))) removeToast(toast);
      lost.current = lost.current.filter(({ slips }) => slips.some((slip) => slipQueue.isLost(slip)));
      for (const slips of grouped(slipQueue.takeLost(), orderOf).values()) {
        const { contexte, imprimante, isUnsure, isExpired } = slips[0]!;
        const title = isExpired
          ? abandonedPrintText('production', { ...contexte, imprimante })
          : `${nameOf(contexte)} · ${t(isUnsure ? 'printing.slips.unsure' : 'printing.slips.lost', { imprimante })}`;
        const onClose = () => void slipQueue.closeLost(slips);
        const toast = showWarning(`${dishesOf(slips)}. ${wayOut(contexte)}`, title, {
          ...UNTIL_READ,
          onClose,
        });
        lost.current = [...lost.current, { toast, slips }];
      }
    }
    follow();
    const end = slipQueue.onChange(follow);
    return () => {
      end();
      for (const { toast } of shown.values()) removeToast(toast);
    };
  }, [t, showWarning, removeToast]);

  useEffect(() => {
    /** Of the last sale: those of a whole queue would lie on the carts after it, one by one. */
    let latest = '';
    return onPrintFailure(({ what, numero, imprimante }) => {
      const [onglet, page] = [t('main.tabs.reports'), t('reports.menu.cashSessions')];
      const texts = {
        drawer: () => t('topBar.errors.cashDrawerFailed'),
        receipt: () => t('printing.receiptFailed', { numero: numero ?? '' }),
        session: () => t('printing.sessionFailed', { onglet, page }),
      };
      const title = t('printing.slips.noAnswer', { imprimante });
      // Whoever closes the session often leaves at once.
      if (what === 'session') return void showError(title, texts.session(), UNTIL_READ);
      removeToast(latest);
      latest = showError(texts[what](), title);
    });
  }, [t, showError, removeToast]);
  return null;
}
