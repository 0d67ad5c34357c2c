/*
 * Turns presses on the ticket's buttons into calls on the ticket panel, which is reached through a
 * ref. Where the panel has to ask or show something, the ticket is brought to the front as well.
 * While no panel is mounted, the calls on it do nothing.
 */
import { memo, type RefObject, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTicketGetter } from '../../cart/useTicketGetter';
import { LiveTotalTicketActionButtons } from '../../ticket_panel/LiveTotalTicketActionButtons';
import { needsTable } from '../../ticket_panel/operation/enregistrerPanier';
import type { TicketPanelHandle } from '../../ticket_panel/TicketPanelHandle';

type Props = {
  tableManagementEnabled: boolean;
  panel: RefObject<TicketPanelHandle | null>;
  /** Brings the ticket to the front, where its dialogs belong. */
  showTicket: () => void;
};

/** The ticket's own buttons under the articles of a phone. */
export const ArticlesActions = memo(function ArticlesActions({
  tableManagementEnabled,
  panel,
  showTicket,
}: Props) {
  const getCart = useTicketGetter();
  const actions = useMemo(() => {
    const askForTable = () => {
      showTicket();
      panel.current?.openTableModal();
    };
    return {
      onSaveTicket() {
        // The cart is fetched at the press, so the choice rests on its state at that moment. One
        // that still needs a table isn't saved here; the ticket comes forward instead.
        if (tableManagementEnabled && needsTable(getCart())) showTicket();
        else panel.current?.saveTicket();
      },
      onTablePress: askForTable,
      onTableLongPress: askForTable,
      onDeselectTable: () => panel.current?.deselectTable(),
      onEncaisser() {
        showTicket();
        panel.current?.openPayment();
      },
      async onQuickPayment() {
        // The ticket comes forward only when payQuickly answers with something truthy; without a
        // panel the answer is undefined and the articles stay.
        if (await panel.current?.payQuickly()) showTicket();
      },
    };
  }, [tableManagementEnabled, panel, showTicket, getCart]);
  return (
    <View style={styles.buttons}>
      <LiveTotalTicketActionButtons {...actions} tableManagementEnabled={tableManagementEnabled} />
    </View>
  );
});

const styles = StyleSheet.create({ buttons: { paddingHorizontal: 6, paddingTop: 6 } });
