import { useEffect, useRef, useState } from 'react';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { settleMoney } from '../../payment/moves/settleMoney';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { tablesEnLettres } from '../../tables/plan/tablesEnLettres';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { RANGEES_SAISIE, TOUCHE_EFFACER } from '../../ui/keypad/touches';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useOneAtATime } from '../../ui/useOneAtATime';
import { TableTransferModal } from './TableTransferModal';
import { tableSaisie } from './tableSaisie';

type Answer = {
  readonly success: boolean;
  readonly requiresMergeConfirmation?: boolean;
  /** The order that is there already. */
  readonly destinationTicketId?: string | null;
  readonly error?: string;
};

type Props<A extends Answer> = {
  source: string;
  onClose: () => void;
  /** Undefined when nothing was tried. `isWanted` turns false when the dialog is closed meanwhile. */
  transfer: (destination: string, fusionner: boolean, isWanted: () => boolean) => Promise<A | undefined>;
  onTransferred: (answer: A & { readonly success: true }, destination: string) => void;
  /** Asks whether to move to a table that has an order; a single line has the discount of wherever it stands. */
  question?: (destination: string) => string;
  /** What is said of a failure that gives no reason. */
  failed: string;
};

const TOUCHES = RANGEES_SAISIE.flat();

/** Asks for another table, and once more when there is an order on it already, until something has moved there. */
export function TransferDialogs<A extends Answer>({
  source,
  onClose,
  transfer,
  onTransferred,
  question,
  failed,
}: Props<A>) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { showError } = useToast();
  const tables = useRemembered(tablesEnLettres);
  const [saisie, setSaisie] = useState('');
  const [occupee, setOccupee] = useState<string | null>(null);
  const { isRunning, run } = useOneAtATime();
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  async function go(typed: string, fusionner: boolean): Promise<void> {
    const destination = tables.includes(typed) ? typed : tableSaisie(typed);
    if (!destination) {
      showError(t('modals.cartActions.errors.noDestTable'));
      return;
    }
    if (destination === source.trim()) {
      showError(t('modals.cartActions.errors.sameTable'));
      return;
    }
    const answer = await run(() => transfer(destination, fusionner, () => isOpen.current));
    if (!answer) return;
    if (answer.requiresMergeConfirmation) {
      const { destinationTicketId: id } = answer;
      if (!id || !(await settleMoney([id])) || !isOpen.current) return;
      // Without that money, the table is free.
      if (TicketLoadingService.findPendingTicketById(id)) setOccupee(destination);
      else await go(typed, false);
    } else if (answer.success) onTransferred(answer as A & { success: true }, destination);
    else showError(answer.error || failed);
  }

  const ask = question ?? ((number: string) => t('modals.cartActions.mergeTables.message', { number }));

  return (
    <>
      <TableTransferModal
        visible
        isRunning={isRunning}
        onClose={onClose}
        onConfirm={() => go(saisie, false)}
        sourceTableNumber={source}
        destinationTableNumber={saisie || '-'}
        numericPadButtons={TOUCHES}
        tablesEnLettres={tables.filter((table) => table !== source.trim())}
        onTable={setSaisie}
        onNumericInput={(touche) => setSaisie(touche === TOUCHE_EFFACER ? '' : saisie + touche)}
      />
      <ConfirmationDialog
        visible={occupee !== null}
        onClose={() => setOccupee(null)}
        title={t('modals.cartActions.mergeTables.title')}
        message={occupee === null ? '' : ask(occupee)}
        iconColor={colors.warning}
        confirmText={t('modals.cartActions.mergeTables.confirm')}
        onConfirm={() => go(occupee ?? '', true)}
      />
    </>
  );
}
