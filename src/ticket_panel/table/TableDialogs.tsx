/*
 * Renders the table dialogs from the state that useTables returns and sends each answer back
 * through its `actions`. `shown` holds one value, so the waiting orders and the floor plan can't
 * be open together, while `saisie` and `fusion` open their dialogs by being non-null. The
 * confirmation is mounted only while there is a `question`, because its title and text come from
 * that object.
 */
import { useRemembered } from '../../data/useRemembered';
import { DoublonTableDialog } from '../../tables/dialogs/DoublonTableDialog';
import { FloorPlanDialog } from '../../tables/dialogs/FloorPlanDialog';
import { LeftMoneyDialog } from '../../tables/dialogs/LeftMoneyDialog';
import { MergeTicketsModal } from '../../tables/dialogs/MergeTicketsModal';
import { PendingTicketsModal } from '../../tables/dialogs/PendingTicketsModal';
import { tablesEnLettres } from '../../tables/plan/tablesEnLettres';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { RANGEES_SAISIE } from '../../ui/keypad/touches';
import { TableSelectionModal } from './TableSelectionModal';
import type { useTables } from './useTables';

/**
 * TableKeypad takes one flat list and cuts it into rows of three again, so the order here decides
 * where each key stands.
 */
const TOUCHES = RANGEES_SAISIE.flat();

/** In what the ticket panel asks and shows about tables. */
export function TableDialogs({
  shown,
  saisie,
  fusion,
  question,
  dialogDoublonProps,
  actions,
}: ReturnType<typeof useTables>) {
  // Pressing one of these names calls `confirmTable` with the name, which skips the parsing of
  // typed digits; the confirm button calls it without one.
  const tables = useRemembered(tablesEnLettres);
  return (
    <>
      <PendingTicketsModal
        visible={shown === 'waiting'}
        onClose={actions.closeList}
        onRestorePendingTicket={actions.openWaitingOrder}
        onOpenTableSelection={() => actions.askTable()}
      />
      <FloorPlanDialog
        visible={shown === 'floorPlan'}
        onClose={actions.closeList}
        onSelectTable={actions.openTable}
        leaveOrder={actions.leaveOrder}
      />
      <TableSelectionModal
        visible={saisie !== null}
        inputTableNumber={saisie?.texte ?? ''}
        numericPadButtons={TOUCHES}
        tablesEnLettres={tables}
        onTable={actions.confirmTable}
        onNumericInput={actions.typeTable}
        onConfirm={actions.confirmTable}
        onClose={actions.closeTableDialog}
      />
      <MergeTicketsModal
        visible={fusion !== null}
        pendingTable={fusion && { number: fusion.table, id: fusion.id }}
        onConfirm={actions.merge}
        onClose={actions.cancelMerge}
      />
      {question ? <ConfirmationDialog {...question} visible onClose={actions.closeQuestion} /> : null}
      <DoublonTableDialog {...dialogDoublonProps} />
      <LeftMoneyDialog />
    </>
  );
}
