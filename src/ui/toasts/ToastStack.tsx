import { useLayoutEffect, useState } from 'react';
import { createPortal } from 'react-dom';
import { StyleSheet, View } from 'react-native';
import { topLayer } from '../layers/topLayer';
import { spacing } from '../theme/spacing';
import { useValeurPartagee } from '../useValeurPartagee';
import { useWindow } from '../useWindow';
import { restingBox } from './restingBox';
import { ToastCard } from './ToastCard';
import type { Edges } from './ToastContext';
import type { Toast } from './toastLine';
import { toastPlace } from './toastPlace';

type Props = {
  toasts: readonly Toast[];
  clear: Edges;
  /** Where the screen makes room for those that stay long. */
  room: HTMLElement | null;
  onClose: (id: string) => void;
};

/** Over the window it would lie on the next sale for so long. */
const LONG_MS = 10_000;

/** The toasts on the screen. They look for a new place when one more comes or another dialog lies on top. */
export function ToastStack({ toasts, clear, room, onClose }: Props) {
  const window = useWindow();
  const layer = useValeurPartagee(topLayer);
  const [{ place, most }, setPlace] = useState(() => toastPlace(window, clear));

  // biome-ignore lint/correctness/useExhaustiveDependencies: one more toast is a moment to look again
  useLayoutEffect(() => {
    const dialog = layer?.querySelector<HTMLElement>('[role=dialog]');
    setPlace(toastPlace(window, clear, dialog ? restingBox(dialog) : undefined));
  }, [window, clear, layer, toasts]);

  const isLong = ({ duration }: Toast) => duration === 'persistent' || duration >= LONG_MS;
  const staying = room ? toasts.filter(isLong) : [];
  return (
    <>
      <View style={[styles.stack, place]}>
        {toasts
          .filter((toast) => !staying.includes(toast))
          .slice(-most)
          .map((toast) => (
            <ToastCard key={toast.id} toast={toast} onClose={onClose} />
          ))}
      </View>
      {room
        ? createPortal(
            // The newest first.
            staying
              .toReversed()
              .map((toast) => (
                <ToastCard
                  key={toast.id}
                  toast={toast}
                  isFoldable
                  isOneOfSeveral={staying.length > 1}
                  isCovered={layer !== undefined}
                  onClose={onClose}
                />
              )),
            room,
          )
        : null}
    </>
  );
}

const styles = StyleSheet.create({
  stack: { position: 'absolute', alignItems: 'flex-end', gap: spacing.sm, pointerEvents: 'box-none' },
});
