import { type ReactNode, useDeferredValue, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, ScrollView, View } from 'react-native';
import { useWindow } from '../../../ui/useWindow';
import { IS_ROW, RESTS_ON_ROWS } from '../tiles/rowSnap';

/** Rows that are kept above and below the visible ones, so that scrolling finds them drawn. */
const SPARE_ROWS = 4;

type Props<T> = {
  tiles: readonly T[];
  columns: number;
  /** From the top of one row to the top of the next. */
  pitch: number;
  padding: { readonly horizontal: number; readonly top: number; readonly bottom: number };
  keyOf: (tile: T) => string;
  children: (tile: T) => ReactNode;
};

/** Tiles in rows of one height. Only those in sight are drawn: a screen may hold hundreds. */
export function TileList<T>({ tiles, columns, pitch, padding, keyOf, children }: Props<T>) {
  const { height } = useWindow();
  const [firstRow, setFirstRow] = useState(0);
  // What is in sight comes first.
  const spareRows = useDeferredValue(SPARE_ROWS, 0);

  function follow({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>): void {
    const row = Math.max(0, Math.floor(nativeEvent.contentOffset.y / pitch));
    setFirstRow(row - (row % SPARE_ROWS));
  }

  const start = Math.max(0, firstRow - spareRows) * columns;
  const end = (firstRow + Math.ceil(height / pitch) + 2 * spareRows) * columns;
  return (
    <ScrollView
      onScroll={follow}
      scrollEventThrottle={16}
      style={[{ flex: 1 }, RESTS_ON_ROWS]}
      contentContainerStyle={{
        paddingHorizontal: padding.horizontal,
        paddingTop: padding.top,
        paddingBottom: padding.bottom,
      }}
    >
      <View style={{ height: Math.ceil(tiles.length / columns) * pitch }}>
        {tiles.slice(start, end).map((tile, index) => {
          const place = start + index;
          return (
            <View
              key={keyOf(tile)}
              style={[
                {
                  position: 'absolute',
                  top: Math.floor(place / columns) * pitch,
                  left: `${((place % columns) * 100) / columns}%`,
                  width: `${100 / columns}%`,
                  height: pitch,
                },
                IS_ROW,
              ]}
            >
              {children(tile)}
            </View>
          );
        })}
      </View>
    </ScrollView>
  );
}
