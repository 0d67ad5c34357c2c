import { type ReactNode, useCallback } from 'react';
import { cartOperation } from '../../cart/operation/cartOperation';
import { usePaiementGetter } from '../../cart/paiements/usePaiementGetter';
import { useTicketGetter } from '../../cart/useTicketGetter';
import { useTranslation } from '../../i18n/useTranslation';
import { MultiCaisseSyncService } from '../../mesh/MultiCaisseSyncService';
import { hasUnsavedTableChanges } from '../../ticket_panel/table/hasUnsavedTableChanges';
import { useWhileAtTable } from '../../ticket_panel/table/useWhileAtTable';
import { ConfirmationDialog } from '../../ui/ConfirmationDialog';
import { useTheme } from '../../ui/theme/useTheme';

type Steps = {
  /**
   * Opens the table, or tells who holds it. What is in the cart gives way if it `mayReplace` it; else it is joined with
   * the table's order once the operator has agreed.
   */
  readonly openTable: (table: string, mayReplace: boolean) => void;
  /** Stores the cart on its table and empties it; true once that is done. */
  readonly saveCart: () => Promise<boolean>;
};

/** Opens the table whose chip was pressed, after a question if changes to the open one would be lost. */
export function useTableChips({ openTable, saveCart }: Steps): {
  handleTableChipPress: (tableNumber: string) => void;
  chipDialog: ReactNode;
} {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const getCart = useTicketGetter();
  const getPaiements = usePaiementGetter();
  const [asked, setAsked] = useWhileAtTable<{ readonly open: string; readonly pressed: string }>();

  const handleTableChipPress = useCallback(
    (pressed: string) => {
      if (cartOperation.isRunning()) return;
      const cart = getCart();
      const { tableNumber: open, currentPendingTicketId } = cart;
      const isLocked = MultiCaisseSyncService.isTableLocked(pressed).locked;
      if (isLocked || !hasUnsavedTableChanges(cart, getPaiements())) {
        openTable(pressed, true);
      } else if (open === null || (open === pressed && currentPendingTicketId === null)) {
        // Its lines have no order yet: they can join this table's.
        openTable(pressed, false);
      } else {
        setAsked({ open, pressed });
      }
    },
    [getCart, getPaiements, openTable, setAsked],
  );

  const chipDialog = asked && (
    <ConfirmationDialog
      visible
      onClose={() => setAsked(null)}
      title={t('cashier.dialogs.unsavedChanges.title')}
      icon="warning-outline"
      iconColor={colors.warning}
      cancelText={t('ticket.dialogs.deselectTable.cancel')}
      confirmButtonStyle="destructive"
      onConfirm={() => openTable(asked.pressed, true)}
      {...(asked.open === asked.pressed
        ? {
            message: t('ticket.dialogs.deselectTable.message'),
            confirmText: t('ticket.dialogs.deselectTable.confirm'),
          }
        : {
            message: t('cashier.dialogs.unsavedChanges.message', {
              tableNumber: asked.open,
              pendingSwitchTableNumber: asked.pressed,
            }),
            confirmText: t('cashier.dialogs.unsavedChanges.cancel'),
            otherText: t('cashier.dialogs.unsavedChanges.confirm'),
            // What was sold meanwhile is a cart of its own, and must not give way.
            onOther: async () => {
              if (await saveCart()) openTable(asked.pressed, false);
            },
          })}
    />
  );
  return { handleTableChipPress, chipDialog };
}
