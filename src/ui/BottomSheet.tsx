import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Animated, PanResponder, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Backdrop } from './Backdrop';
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

/** So far a finger must pull before letting go. */
const FAR_ENOUGH = 60;

/** Lets a finger pull something down to close it. Spread the handlers and take the style. */
function useDragDown(onClose: (() => void) | undefined) {
  const [offset] = useState(() => new Animated.Value(0));
  const close = useRef(onClose);
  useEffect(() => {
    close.current = onClose;
  }, [onClose]);
  const [drag] = useState(() => {
    const settle = () =>
      Animated.timing(offset, { toValue: 0, duration: 120, useNativeDriver: false }).start();
    return PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dy }) => dy > 8,
      onPanResponderMove: (_, { dy }) => offset.setValue(Math.max(0, dy)),
      onPanResponderRelease: (_, { dy }) => (dy > FAR_ENOUGH ? close.current?.() : settle()),
      onPanResponderTerminate: settle,
    });
  });
  return { handlers: drag.panHandlers, style: { transform: [{ translateY: offset }] } };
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
