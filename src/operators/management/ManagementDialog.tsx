/*
 * Frames the fields of a management form in a dialog that is visible for as long as it is mounted,
 * so the parent closes it by no longer rendering it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Dialog } from '../../ui/Dialog';
import { spacing } from '../../ui/theme/spacing';
import { useWindow } from '../../ui/useWindow';
import { isCompactHeightWindow } from '../../ui/window/isCompactHeightWindow';

type Props = { title: string; onClose: () => void; actions: ReactNode; children: ReactNode };

/** The form in which an operator or a group is changed. */
export function ManagementDialog({ children, ...dialog }: Props) {
  const { width, height } = useWindow();
  // A window of compact height trades width for share: 520 with 0.94 in place of 560 with 0.85.
  const size = isCompactHeightWindow(width, height)
    ? { width: 520, share: 0.94 }
    : { width: 560, share: 0.85 };
  return (
    <Dialog visible {...size} {...dialog}>
      <View style={styles.fields}>{children}</View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ fields: { gap: spacing.md } });
