import { useMemo, useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { multiTouchGesture } from './multiTouchGesture';

/** A second movement so soon after a switch belongs to the first. */
const GUARD_MS = 500;

type Point = { readonly x: number; readonly y: number };

/** The browser's list of touches isn't an array. */
function middleOf({ nativeEvent }: GestureResponderEvent): Point & { readonly touches: number } {
  const touches = Array.from(nativeEvent.touches);
  const mean = (pick: (touch: (typeof touches)[number]) => number) =>
    touches.reduce((sum, touch) => sum + pick(touch), 0) / touches.length;
  return { touches: touches.length, x: mean(({ pageX }) => pageX), y: mean(({ pageY }) => pageY) };
}

/**
 * Hears several fingers that move together, for the props of a `View`: two or four to the side switch the tab, four up
 * and aside save. Each movement counts once.
 */
export function useMultiTouch({ onSave, onSwitchTab }: { onSave: () => void; onSwitchTab: () => void }) {
  const start = useRef<(Point & { readonly touches: number }) | null>(null);
  const isDone = useRef(false);
  const lastSwitch = useRef(Number.NEGATIVE_INFINITY);

  return useMemo(
    () => ({
      onTouchStart(event: GestureResponderEvent) {
        // The fingers on a dialog are heard here too, as its caller stands inside.
        const screen = event.currentTarget as unknown as Element;
        start.current = screen.contains(event.target as unknown as Element) ? middleOf(event) : null;
      },
      onTouchMove(event: GestureResponderEvent) {
        const now = middleOf(event);
        const from = start.current;
        if (isDone.current || !from || now.touches !== from.touches) return;
        const gesture = multiTouchGesture({ dx: now.x - from.x, dy: now.y - from.y, touches: now.touches });
        if (!gesture) return;
        isDone.current = true;
        if (gesture === 'save') onSave();
        else if (event.timeStamp - lastSwitch.current > GUARD_MS) {
          lastSwitch.current = event.timeStamp;
          onSwitchTab();
        }
      },
      onTouchEnd(event: GestureResponderEvent) {
        const left = middleOf(event);
        start.current = left.touches > 0 ? left : null;
        if (left.touches === 0) isDone.current = false;
      },
    }),
    [onSave, onSwitchTab],
  );
}
