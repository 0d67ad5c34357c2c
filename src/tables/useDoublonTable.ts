import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from '../i18n/useTranslation';
import { remisesGlobalesDifferentes, resumerCommande } from '../payment/orders/mergeRules';
import { TicketLoadingService } from '../payment/TicketLoadingService';
import { useToast } from '../ui/toasts/useToast';
import type { CommandeResumee } from './dialogs/DoublonTableDialog';

type Choice = {
  /** The operator gave up, or the merge failed: no table is opened. */
  readonly annule: boolean;
  /** Null for the only order of the table. */
  readonly ticketId: string | null;
};

type Question = {
  readonly tableNumber: string;
  readonly commandes: readonly CommandeResumee[];
  readonly remisesDifferentes: boolean;
};

/** Asks, before a table is opened, which of its orders is meant when it has several. */
export function useDoublonTable() {
  const { t } = useTranslation();
  const { showError } = useToast();
  const [question, setQuestion] = useState<Question | null>(null);
  const [fusionEnCours, setFusionEnCours] = useState(false);
  const answer = useRef<((choice: Choice) => void) | null>(null);

  function close(choice: Choice): void {
    const resolve = answer.current;
    answer.current = null;
    setQuestion(null);
    setFusionEnCours(false);
    resolve?.(choice);
  }
  const cancel = () => close({ annule: true, ticketId: null });

  // Whoever waits for the answer must not wait for ever.
  useEffect(() => () => answer.current?.({ annule: true, ticketId: null }), []);

  const choisirTicketSiDoublon = useCallback(async (table: string): Promise<Choice> => {
    const tickets = TicketLoadingService.findPendingTicketsForTable(table);
    if (tickets.length < 2) return { annule: false, ticketId: null };
    answer.current?.({ annule: true, ticketId: null });
    setQuestion({
      tableNumber: table,
      commandes: tickets.map(resumerCommande),
      remisesDifferentes: remisesGlobalesDifferentes(tickets),
    });
    return new Promise((resolve) => {
      answer.current = resolve;
    });
  }, []);

  async function merge(table: string): Promise<void> {
    setFusionEnCours(true);
    const merged = await TicketLoadingService.fusionnerTicketsDeTable(table);
    if (merged.success && merged.ticketId) {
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
      visible: question !== null,
      tableNumber: question?.tableNumber ?? null,
      commandes: question?.commandes ?? [],
      remisesDifferentes: question?.remisesDifferentes ?? false,
      fusionEnCours,
      onOuvrir: (ticketId: string) => close({ annule: false, ticketId }),
      onFusionner: () => {
        if (question && !fusionEnCours) void merge(question.tableNumber);
      },
      onAnnuler: cancel,
    },
  };
}
