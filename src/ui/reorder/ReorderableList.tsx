/*
 * Draws the items as rows and leaves the dragging to `dragRows`, which moves them by their styles
 * alone and reports two indexes at the drop. From these a new array is made for `onReorder`. No
 * order is kept here: the rows stay where they were dropped only if the owner passes the new items
 * back. The rows must remain the direct children of the list, since their index there is taken as
 * the index in `items`.
 */
import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '../Icon';
import { corners } from '../theme/corners';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';
import { dragRows } from './dragRows';

type Props<I> = {
  items: readonly I[];
  keyOf: (item: I) => string;
  renderItem: (item: I) => ReactNode;
  onReorder: (items: readonly I[]) => void;
  /** Without it the rows have no handles: a long press anywhere lifts them. */
  handleLabel?: string;
};

/** Apart, because react-native's types don't know this of react-native-web. */
const HANDLE = { dataSet: { handle: '' } };
/**
 * The value 'row' makes `dragRows` wait 200 ms instead of 120 and leave the pointer uncaptured, so
 * that buttons in the row can still be tapped.
 */
const LIFTED_ANYWHERE = { dataSet: { handle: 'row' } };

/** Rows that the operator puts in order by dragging. */
export function ReorderableList<I>({ items, keyOf, renderItem, onReorder, handleLabel }: Props<I>) {
  const { colors } = useTheme();
  const list = useRef<View>(null);
  // Sees the items of the latest render, though the listeners are attached only once. `to` counts
  // without the dragged row: from 0 to 2, [a, b, c] becomes [b, c] and then [b, c, a].
  const move = useEffectEvent((from: number, to: number) =>
    onReorder(items.toSpliced(from, 1).toSpliced(to, 0, items[from]!)),
  );
  // What `dragRows` returns serves as the clean-up: it ends a running drag and removes the
  // listeners.
  useEffect(() => dragRows(list.current as unknown as HTMLElement, (from, to) => move(from, to)), []);
  return (
    <View ref={list} style={styles.list}>
      {items.map((item) => (
        <View
          key={keyOf(item)}
          {...(handleLabel === undefined && LIFTED_ANYWHERE)}
          style={[styles.row, { backgroundColor: colors.surfaceVariant }]}
        >
          {handleLabel === undefined ? null : (
            <View {...HANDLE} aria-label={handleLabel} style={styles.handle}>
              <Icon name="reorder-three-outline" color={colors.textSecondary} />
            </View>
          )}
          {renderItem(item)}
        </View>
      ))}
    </View>
  );
}

/**
 * Text in a row can't be selected, as a long press would otherwise mark it instead of just lifting
 * the row.
 */
const styles = StyleSheet.create({
  list: { gap: spacing.sm },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 56,
    borderRadius: corners.control,
    userSelect: 'none',
  },
  handle: { alignItems: 'center', justifyContent: 'center', alignSelf: 'stretch', width: 48 },
});
