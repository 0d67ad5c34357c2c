/*
 * Gives the split-bill dialog its title, the table's chip and a size that depends on the window
 * alone, and puts the caller's children inside.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTicketSelector } from '../../../cart/useTicketSelector';
import { useTranslation } from '../../../i18n/useTranslation';
import { Chip } from '../../../ui/Chip';
import { Dialog } from '../../../ui/Dialog';
import { spacing } from '../../../ui/theme/spacing';
import { useWindow } from '../../../ui/useWindow';

type Props = { onClose: () => void; children: ReactNode };

/** The frame keeps its size, whatever is being chosen. */
export function SeparationDialog({ onClose, children }: Props) {
  const { t } = useTranslation();
  const { isWide, height } = useWindow();
  const tableNumber = useTicketSelector((cart) => cart.tableNumber);
  // In a wide window 800 high, the height is 0.88 * 800 = 704; from about 864 on it stays at 760.
  // The dialog itself doesn't scroll, so long lists among the children must do so themselves.
  return (
    <Dialog
      visible
      onClose={onClose}
      title={t('modals.separationNote.title')}
      icon={
        tableNumber === null ? null : (
          <Chip label={t('modals.separationNote.tableChip', { number: tableNumber })} />
        )
      }
      width={isWide ? 1024 : 560}
      share={isWide ? 0.94 : 0.96}
      height={Math.round(isWide ? Math.min(760, 0.88 * height) : 0.92 * height)}
      scrolls={false}
    >
      <View style={styles.content}>{children}</View>
    </Dialog>
  );
}

/**
 * `flex: 1` with `minHeight: 0` keeps the children within that fixed height.
 */
const styles = StyleSheet.create({
  content: {
    flex: 1,
    minHeight: 0,
    gap: spacing.snug,
    paddingHorizontal: spacing.md,
    paddingBottom: spacing.md,
  },
});
