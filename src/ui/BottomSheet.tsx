import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Modal } from './Modal';
import { useTheme } from './theme/useTheme';

type Props = {
  visible: boolean;
  /** Asked by a press beside the sheet and by the back action; without it the sheet stays. */
  onClose?: () => void;
  label: string;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A panel over the whole width that stands on the lower edge of the window. */
export function BottomSheet({ visible, onClose, label, style, children }: Props) {
  const { colors } = useTheme();
  return (
    <Modal visible={visible} onRequestClose={onClose}>
      <View style={styles.window}>
        <Pressable
          aria-hidden
          tabIndex={-1}
          testID="backdrop"
          onPress={onClose}
          style={[StyleSheet.absoluteFill, styles.backdrop, { backgroundColor: colors.overlay }]}
        />
        <View
          role="dialog"
          aria-modal
          aria-label={label}
          style={[styles.sheet, { backgroundColor: colors.surface }, style]}
        >
          {children}
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  window: { flex: 1, justifyContent: 'flex-end' },
  backdrop: { cursor: 'auto' },
  sheet: {
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    overflow: 'hidden',
    boxShadow: '0 -8px 32px rgba(0, 0, 0, 0.25)',
  },
});
