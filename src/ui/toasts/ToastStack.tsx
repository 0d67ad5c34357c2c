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
import { isLong, type ToastLine } from './toastLine';
import { toastPlace } from './toastPlace';

type Props = ToastLine & {
  clear: Edges;
  /** Where the screen makes room for those that stay long. */
  room: HTMLElement | null;
  onClose: (id: string) => void;
};

/** The toasts on the screen. They look for a new place when one more comes or another dialog lies on top. */
export function ToastStack({ shown, waiting, clear, room, onClose }: Props) {
  const window = useWindow();
  const layer = useValeurPartagee(topLayer);
  const [{ place, most }, setPlace] = useState(() => toastPlace(window, clear));

  // biome-ignore lint/correctness/useExhaustiveDependencies: one more toast is a moment to look again
  useLayoutEffect(() => {
    const dialog = layer?.querySelector<HTMLElement>('[role=dialog]');
    setPlace(toastPlace(window, clear, dialog ? restingBox(dialog) : undefined));
  }, [window, clear, layer, shown]);

  // There nobody has to wait, or to give way. Their ids are counted: each keeps its place among the others.
  const staying = room
    ? [...shown, ...waiting]
        .filter(isLong)
        .sort((one, other) => other.id.localeCompare(one.id, 'en', { numeric: true }))
    : [];
  return (
    <>
      <View style={[styles.stack, place]}>
        {shown
          .filter((toast) => !staying.includes(toast))
          .slice(-most)
          .map((toast) => (
            <ToastCard key={toast.id} toast={toast} onClose={onClose} />
          ))}
      </View>
      {room
        ? createPortal(
            // The newest first.
            staying.map((toast) => (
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
