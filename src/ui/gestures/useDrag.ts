import { type RefObject, useLayoutEffect, useRef } from 'react';
import type { View } from 'react-native';
import { useStableActions } from '../useStableActions';

/** A finger that presses trembles less. */
const START_PX = 12;

type Way = { readonly x: number; readonly y: number };
type Touch = { readonly start: PointerEvent; readonly end: AbortController; way: Way | null };

type Options = {
  readonly isMovable: boolean;
  /** A finger that has rested so long presses, and carries nothing away any more. */
  readonly longPressMs: number;
  /** Hears how far the element was carried. It springs back by itself. */
  readonly onDrop: (way: Way) => void;
};

/**
 * Lets a finger carry an element away: give it the ref. It is moved directly, so that nothing is drawn meanwhile; the
 * browser neither scrolls nor zooms from there.
 */
export function useDrag({ isMovable, longPressMs, onDrop }: Options): RefObject<View | null> {
  const view = useRef<View>(null);
  // Not `useEffectEvent`: the tables of the floor plan are under `memo`.
  const { drop } = useStableActions({ drop: onDrop });

  useLayoutEffect(() => {
    const element = view.current as unknown as HTMLElement;
    const { style } = element;
    style.touchAction = 'none';
    if (!isMovable) return;
    let touch: Touch | null = null;
    let wasCarried = false;

    function begin(start: PointerEvent): void {
      wasCarried = false;
      if (touch || !start.isPrimary || start.button !== 0) return;
      const end = new AbortController();
      touch = { start, end, way: null };
      window.addEventListener('pointermove', move, { signal: end.signal });
      window.addEventListener('pointerup', letGo, { signal: end.signal });
      window.addEventListener('pointercancel', letGo, { signal: end.signal });
    }

    function move({ pointerId, clientX, clientY, timeStamp }: PointerEvent): void {
      if (pointerId !== touch?.start.pointerId) return;
      const way = { x: clientX - touch.start.clientX, y: clientY - touch.start.clientY };
      if (!touch.way) {
        if (timeStamp - touch.start.timeStamp >= longPressMs) rest();
        if (!touch || Math.hypot(way.x, way.y) < START_PX) return;
        Object.assign(style, { scale: '1.06', zIndex: '100', transition: 'scale 120ms' });
      }
      touch.way = way;
      style.translate = `${way.x}px ${way.y}px`;
    }

    function letGo({ pointerId }: PointerEvent): void {
      if (pointerId !== touch?.start.pointerId) return;
      const { way } = touch;
      rest();
      if (!way) return;
      wasCarried = true;
      drop(way);
    }

    function rest(): void {
      touch?.end.abort();
      touch = null;
      // It stays above the others until it is back.
      const transition =
        'translate 300ms cubic-bezier(0.3, 1.4, 0.5, 1), scale 120ms, z-index 300ms step-end';
      Object.assign(style, { translate: '', scale: '', zIndex: '', transition });
    }

    /** The browser takes a short way for a press; a key's click has no detail. */
    function click(event: MouseEvent): void {
      if (wasCarried && event.detail > 0) event.stopPropagation();
    }

    element.addEventListener('pointerdown', begin);
    element.addEventListener('click', click, true);
    return () => {
      element.removeEventListener('pointerdown', begin);
      element.removeEventListener('click', click, true);
      rest();
    };
  }, [isMovable, longPressMs, drop]);

  return view;
}
