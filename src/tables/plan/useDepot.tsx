/*
 * Turns a drop on the floor plan into a question and, once that is confirmed, into a moved or
 * merged order. `onDrop` sorts the drop and fills `depot`, whose `fusion` flag picks which of the
 * two dialogs shows. `confirm` empties it and queues `carryOut`, which has the cart leave an order
 * of either table, settles money before a merge, waits for the slips and ends in `move`. The
 * caller must render `depotDialogs`, or a drop asks nothing and moves nothing.
 */
import { type ReactNode, useRef, useState } from 'react';
import { cartOperation } from '../../cart/operation/cartOperation';
import { ticketStore } from '../../cart/ticketStore';
import { useTranslation } from '../../i18n/useTranslation';
import { settleMoney } from '../../payment/moves/settleMoney';
import { slipsEnded } from '../../payment/moves/slipsEnded';
import { TicketLoadingService } from '../../payment/TicketLoadingService';
import { normaliserCode } from '../../tickets/orders/normaliserCode';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { useToast } from '../../ui/toasts/useToast';
import { MergeTicketsModal } from '../dialogs/MergeTicketsModal';
import { type Cible, classerDepot } from './depot';
import type { EtatTable } from './EtatTable';

const { findPendingTicketsForTable } = TicketLoadingService;

type Depot = {
  /** As their orders name them; a free table as the plan does. */
  readonly source: string;
  readonly dest: string;
  readonly fusion: boolean;
};

type Plan = {
  readonly etats: ReadonlyMap<string, EtatTable>;
  readonly locks: ReadonlyMap<string, string>;
  /** Stores the order that the cart edits, and empties the cart. */
  readonly leaveOrder: () => Promise<boolean>;
};

/** Whether one of both tables is that of the open cart: its order would come back to where it was. */
function isOpenHere({ source, dest }: Depot): boolean {
  // Read from the store at each call, not from a render: `carryOut` asks twice, and the cart may
  // have changed table between the two.
  const { tableNumber } = ticketStore.getSnapshot();
  const open = normaliserCode(tableNumber);
  return tableNumber !== null && [source, dest].some((table) => normaliserCode(table) === open);
}

/** Moves a table's order to the table that it was dropped on, or into the order there, once that was confirmed. */
export function useDepot({ etats, locks, leaveOrder }: Plan) {
  const { t } = useTranslation();
  const { showError, showSuccess } = useToast();
  const [depot, setDepot] = useState<Depot | null>(null);
  const confirmed = useRef<Depot | null>(null);
  // The map is keyed by normalised code, while the transfer wants the name as the order spells it.
  // A table without an entry keeps the code it was given.
  const tableOf = (code: string) => etats.get(normaliserCode(code))?.table ?? code;
  const cancel = () => setDepot(null);

  function onDrop({
    sourceCode,
    cible,
  }: {
    readonly sourceCode: string;
    readonly cible: Cible | null;
  }): void {
    const sort = classerDepot({ cible, sourceCode, etats, locks });
    if (!cible || sort === 'aucune' || sort === 'soi-meme') return;
    const dest = tableOf(cible.codeTable);
    if (sort === 'verrouillee') {
      const device = locks.get(dest) ?? '';
      showError(t('floorPlan.drag.lockedTarget', { table: cible.codeTable, device }));
      return;
    }
    setDepot({ source: tableOf(sourceCode), dest, fusion: sort === 'fusion' });
  }

  async function move({ source, dest, fusion }: Depot): Promise<void> {
    const result = await TicketLoadingService.transferPendingTicketToTable({
      sourceTableNumber: source,
      destinationTableNumber: dest,
      mergeIfDestinationOccupied: fusion,
    });
    // The destination may have got an order since the drop. A plain transfer then comes back with
    // `requiresMergeConfirmation`, and the same pair is asked about again as a merge. That is a
    // new `Depot` object, so `confirmed` doesn't hold it back.
    if (result.success) {
      const text = `modals.cartActions.success.${result.merged ? 'merged' : 'transferred'}` as const;
      showSuccess(t(text, { source: source.trim(), dest: dest.trim() }));
    } else if (result.requiresMergeConfirmation) setDepot({ source, dest, fusion: true });
    else showError(result.error || t('modals.cartActions.errors.transferFailed'));
  }

  async function carryOut(depot: Depot): Promise<void> {
    const { source, dest, fusion } = depot;
    // The cart has to let go of the order before it moves. If it can't be left, the whole move is
    // dropped without a change.
    if (isOpenHere(depot) && !(await cartOperation.run(leaveOrder))) return;
    if (fusion) {
      // Read at this moment and not at the drop, because orders may have come or gone while the
      // dialog stood open.
      const orders = [source, dest].flatMap((table) => findPendingTicketsForTable(table));
      if (!(await settleMoney(orders.map(({ id }) => id)))) return;
      // It held nothing but money.
      if (findPendingTicketsForTable(source).length === 0) return;
    }
    // Whatever the kitchen's printer does, the register can sell meanwhile.
    await slipsEnded(source, dest);
    // The wait for the slips leaves the cart usable, so one of the two tables may have been opened
    // meanwhile. In that case everything starts over, beginning with storing that order.
    cartOperation.whenFree(() =>
      isOpenHere(depot) ? carryOut(depot) : cartOperation.run(() => move(depot)),
    );
  }

  function confirm(): void {
    setDepot(null);
    // A second tap moves nothing more.
    if (!depot || depot === confirmed.current) return;
    // Until the next render a second tap still sees the same `depot` object, which this ref
    // recognises by identity. Dropping the same tables again later makes a new object and is
    // carried out.
    confirmed.current = depot;
    cartOperation.whenFree(() => carryOut(depot));
  }

  const depotDialogs: ReactNode = (
    <>
      <ConfirmationDialog
        visible={depot !== null && !depot.fusion}
        onClose={cancel}
        icon="swap-horizontal-outline"
        title={t('floorPlan.drag.confirmTransferTitle')}
        message={t('floorPlan.drag.confirmTransferMessage', {
          source: depot?.source ?? '',
          dest: depot?.dest ?? '',
        })}
        confirmText={t('floorPlan.drag.confirm')}
        cancelText={t('floorPlan.drag.cancel')}
        onConfirm={confirm}
      />
      <MergeTicketsModal
        source={depot?.source}
        visible={depot?.fusion ?? false}
        onClose={cancel}
        onConfirm={confirm}
        pendingTable={depot && { number: depot.dest }}
      />
    </>
  );
  return { onDrop, depotDialogs };
}
