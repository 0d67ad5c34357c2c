/*
 * Moves a card with the finger and reports when it was pushed far enough. A touch that begins on
 * the card is remembered, each move sets the offset from it, and the end either calls onAway or
 * lets the card glide back. The caller puts the returned ref on the card and the transform into
 * its style.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Animated, type View } from 'react-native';

/** So far a finger must push the card aside or up to close it. */
const SWIPE = 60;

/** Lets a finger push a card away that lets all presses through: it follows the window's own touches. */
export function useSwipeAway(onAway: () => void) {
  const card = useRef<View>(null);
  // Begins 40 above its place, so that the first settle in the effect lets the card slide in.
  const [offset] = useState(() => new Animated.ValueXY({ x: 0, y: -40 }));
  // Calls the latest onAway without the listeners being added again for each new function.
  const away = useEffectEvent(onAway);

  useEffect(() => {
    let start: Touch | null = null;
    // Downward movement is cut to 0: the card follows only sideways and up.
    const way = (touch: Touch) => ({
      x: touch.clientX - start!.clientX,
      y: Math.min(0, touch.clientY - start!.clientY),
    });
    const begin = ({ touches }: TouchEvent) => {
      const { left, right, top, bottom } = (card.current as unknown as HTMLElement).getBoundingClientRect();
      const { clientX: x, clientY: y } = touches[0]!;
      // With null, the moves and the end of a touch that began elsewhere are ignored.
      start = x > left && x < right && y > top && y < bottom ? touches[0]! : null;
    };
    const move = ({ touches }: TouchEvent) => {
      if (start) offset.setValue(way(touches[0]!));
    };
    const end = ({ changedTouches }: TouchEvent) => {
      if (!start) return;
      // A finger that was lifted is no longer in touches, only in changedTouches.
      const { x, y } = way(changedTouches[0]!);
      start = null;
      // 61 to either side or upwards closes the card; exactly 60 lets it return.
      if (Math.abs(x) > SWIPE || y < -SWIPE) away();
      else settle(offset);
    };
    settle(offset);
    const listeners = { touchstart: begin, touchmove: move, touchend: end, touchcancel: end };
    const each = Object.entries(listeners) as [keyof typeof listeners, (event: TouchEvent) => void][];
    for (const [type, listener] of each)
      window.addEventListener(type, listener, { capture: true, passive: true });
    return () => {
      for (const [type, listener] of each) window.removeEventListener(type, listener, true);
    };
  }, [offset]);

  return { card, moved: { transform: offset.getTranslateTransform() } };
}

function settle(offset: Animated.ValueXY): void {
  Animated.timing(offset, { toValue: { x: 0, y: 0 }, duration: 120, useNativeDriver: false }).start();
}
