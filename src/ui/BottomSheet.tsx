import type { ReactNode } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Backdrop } from './Backdrop';
import { useDragDown } from './gestures/useDragDown';
import { Modal } from './Modal';
import { corners } from './theme/corners';
import { useTheme } from './theme/useTheme';

type SheetProps = {
  /** Asked by a press beside the sheet and by the back action; without it the sheet stays. */
  onClose?: () => void;
  label: string;
  /** Has a handle, and can be pulled down to close it too. */
  draggable?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A panel over the whole width that stands on the lower edge of the window. */
export function BottomSheet({ visible, ...sheet }: SheetProps & { visible: boolean }) {
  const { colors } = useTheme();
  return (
    <Modal visible={visible} onRequestClose={sheet.onClose}>
      <View style={styles.window}>
        <Backdrop onPress={sheet.onClose} style={{ backgroundColor: colors.overlay }} />
        <Sheet {...sheet} />
      </View>
    </Modal>
  );
}

function Sheet({ onClose, label, draggable = false, style, children }: SheetProps) {
  const { colors } = useTheme();
  const drag = useDragDown(onClose);
  return (
    <Animated.View
      role="dialog"
      aria-modal
      aria-label={label}
      {...(draggable && drag.handlers)}
      style={[styles.sheet, { backgroundColor: colors.surface }, draggable && drag.style, style]}
    >
      {draggable ? <View style={[styles.handle, { backgroundColor: colors.surfaceTertiary }]} /> : null}
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  window: { flex: 1, justifyContent: 'flex-end' },
  sheet: {
    borderTopLeftRadius: corners.panel,
    borderTopRightRadius: corners.panel,
    overflow: 'hidden',
    boxShadow: '0 -8px 32px rgba(0, 0, 0, 0.25)',
  },
  handle: { alignSelf: 'center', width: 40, height: 5, marginTop: 10, borderRadius: corners.round },
});
