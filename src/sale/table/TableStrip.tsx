/*
 * Shows the open tables as chips and connects a press on one to the ticket panel. The press goes
 * through useTableChips, which either calls openTable on the panel handle at once or renders a
 * question in chipDialog first. Saving from that question runs enregistrerPanier inside
 * cartOperation, and a date error then appears in messageDialog, so both dialogs have to stay in
 * the returned tree.
 */
import { memo, type RefObject, useCallback } from 'react';
import { cartOperation } from '../../cart/operation/cartOperation';
import { useTranslation } from '../../i18n/useTranslation';
import { OpenTablesList } from '../../tables/open_tables/OpenTablesList';
import { enregistrerPanier } from '../../ticket_panel/operation/enregistrerPanier';
import type { TicketPanelHandle } from '../../ticket_panel/TicketPanelHandle';
import { useTheme } from '../../ui/theme/useTheme';
import { useToast } from '../../ui/toasts/useToast';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { useTableChips } from './useTableChips';

type Props = { panel: RefObject<TicketPanelHandle | null>; showLabel: boolean };

/** The open tables above the articles: a tap opens one in the cart. */
export const TableStrip = memo(function TableStrip({ panel, showLabel }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const toast = useToast();
  const { showMessage, messageDialog } = useMessageDialog();

  const tellDateError = () =>
    showMessage({
      title: t('cashier.dialogs.dateError.title'),
      message: t('cashier.dialogs.dateError.message'),
      icon: 'warning-outline',
      iconColor: colors.error,
      confirmText: t('cashier.dialogs.dateError.confirm'),
      showCancel: false,
    });
  // handleTableChipPress depends on openTable, so openTable is memoized on the panel ref; saveCart
  // may be new on each render because only the dialog uses it.
  const { handleTableChipPress, chipDialog } = useTableChips({
    openTable: useCallback((table, mayReplace) => panel.current?.openTable(table, mayReplace), [panel]),
    async saveCart() {
      const options = { tableManagementEnabled: true, toast, onDateError: tellDateError };
      // A run that yields null or undefined counts as not saved, and the pressed table then stays
      // closed.
      return (await cartOperation.run(() => enregistrerPanier(options))) ?? false;
    },
  });
  return (
    <>
      <OpenTablesList showTimeElapsed showLabel={showLabel} onTablePress={handleTableChipPress} />
      {chipDialog}
      {messageDialog}
    </>
  );
});
