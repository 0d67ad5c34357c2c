import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PermissionGuard } from '../operators/guards/PermissionGuard';
import { useCurrentOperator } from '../operators/useCurrentOperator';
import { useTheme } from '../ui/theme/useTheme';
import { useWindow } from '../ui/useWindow';
import { TicketsList } from './list/TicketsList';
import { TICKET_PREVIEW_PANE_WIDTH } from './preview/TICKET_PREVIEW_PANE_WIDTH';
import { TicketPreview } from './preview/TicketPreview';

/** The stored sales, with the chosen one beside them where there is room. */
export function JournalScreen({ onReopenTicket }: { onReopenTicket: () => void }) {
  const { colors } = useTheme();
  const { isWide } = useWindow();
  const userId = useCurrentOperator()?.id;
  const [selected, setSelected] = useState<{ readonly id: string } | null>(null);
  return (
    <PermissionGuard requiredPermission="RAPPORTS_VOIR" userId={userId}>
      <View style={styles.screen}>
        <TicketsList onTicketSelect={setSelected} selectedTicket={selected} onReopenTicket={onReopenTicket} />
        {/* Only hidden where there is no room: somebody may turn the device while a terminal gives money back. */}
        <View style={[styles.pane, { borderColor: colors.borderLight }, !isWide && styles.hidden]}>
          <TicketPreview ticket={selected} onReopenTicket={onReopenTicket} />
        </View>
      </View>
    </PermissionGuard>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, flexDirection: 'row', minHeight: 0 },
  // On an upright tablet the amounts beside it keep their room, and the receipt still fits.
  pane: { width: TICKET_PREVIEW_PANE_WIDTH, maxWidth: '57%', borderLeftWidth: 1 },
  hidden: { display: 'none' },
});
