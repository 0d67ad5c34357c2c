import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { spacing } from '../theme/spacing';
import { TOAST_ROOM_HEIGHT } from './TOAST_ROOM_HEIGHT';
import { useToast } from './useToast';

/**
 * Where a screen makes room for the toasts that stay long, or until somebody closes them, so that they cover nothing: no
 * line of an order, and no amount in a dialog, which they outlast. On other screens they lie over the window.
 */
export function ToastRoom() {
  const { lendRoom } = useToast();
  const [element, setElement] = useState<View | null>(null);
  const [isInView, setIsInView] = useState(false);
  useEffect(
    () => (element && isInView ? lendRoom(element as unknown as HTMLElement) : undefined),
    [element, isInView, lendRoom],
  );
  return (
    <ScrollView
      // A screen that is hidden has no width.
      onLayout={({ nativeEvent }) => setIsInView(nativeEvent.layout.width > 0)}
      style={styles.room}
      contentContainerStyle={styles.passing}
    >
      <View ref={setElement} style={[styles.toasts, styles.passing]} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  room: { flexGrow: 0, flexShrink: 1, maxHeight: TOAST_ROOM_HEIGHT, pointerEvents: 'box-none' },
  passing: { pointerEvents: 'box-none' },
  toasts: { alignItems: 'center', gap: spacing.xs },
});
