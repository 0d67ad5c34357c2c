/*
 * Gives a list the refs it needs and scrolls it after a change of its items. The caller attaches
 * list and content, writes the visible height on layout, and lets each row enter its view in
 * itemRefs under its line's id.
 */
import { useEffect, useRef, useState } from 'react';
import type { ScrollView, View } from 'react-native';
import type { CartItem } from '../../cart/CartItem';

/**
 * Time for a new row to be laid out before it is measured.
 */
const PAUSE_MS = 100;

/** The first line with another quantity than before, else the last line. */
function changedLine(items: readonly CartItem[], before: readonly CartItem[]): CartItem | undefined {
  const quantities = new Map(before.map(({ itemId, quantity }) => [itemId, quantity]));
  return (
    items.find(({ itemId, quantity }) => quantities.has(itemId) && quantities.get(itemId) !== quantity) ??
    items.at(-1)
  );
}

/** Brings the line that a change concerns to the middle of the list. */
export function useScrollToChange(items: readonly CartItem[]) {
  const list = useRef<ScrollView>(null);
  const content = useRef<View>(null);
  const height = useRef(0);
  const [itemRefs] = useState(() => new Map<string, View>());
  const seen = useRef<readonly CartItem[]>([]);

  useEffect(() => {
    const changed = changedLine(items, seen.current);
    if (!changed) return;
    seen.current = items;
    const timer = setTimeout(() => {
      if (!content.current) return;
      // Measured against the content and not the window, so top doesn't depend on how far the list
      // is scrolled.
      itemRefs.get(changed.itemId)?.measureLayout(content.current, (_x, top, _width, rowHeight) => {
        const y = Math.max(0, top + (rowHeight - height.current) / 2);
        list.current?.scrollTo({ y, animated: true });
      });
    }, PAUSE_MS);
    // A further change within the pause drops the pending scroll, so quick taps end in one
    // movement.
    return () => clearTimeout(timer);
  }, [items, itemRefs]);

  return { list, content, height, itemRefs };
}
