/*
 * Lays the tiles of a level out in equal columns inside a scrolling area, with a tile for going
 * back in front when there is a level above. The number of columns comes from the remembered
 * setting or the options, and is lowered when the room is too small. Taps are passed on to the
 * caller, and the layout state is only read, to mark the selected tiles.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { EmptyState } from '../../ui/EmptyState';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import { BoutonTile } from './BoutonTile';
import type { LayoutOptions } from './layoutOptions';
import { gridColumns, type LevelTile } from './layoutReads';
import type { LayoutState } from './layoutState';

const TILE_HEIGHT = 80;
/**
 * Compared with the width of a cell, gap included. With 4 columns in 400 a cell has 100 and gets
 * the smaller letters; with 3 it has about 133 and doesn't.
 */
const NARROW = 110;
/** Narrower ones break the words on them. */
const LEAST = 84;

type Props = {
  tiles: readonly LevelTile[];
  options: LayoutOptions;
  state: LayoutState;
  onPress: (tile: LevelTile) => void;
  /** None on the top level. */
  onLeave?: () => void;
};

/** The buttons of one level. */
export function LevelGrid({ tiles, options, state, onPress, onLeave }: Props) {
  const theme = useTheme();
  const { t } = useTranslation();
  const { width } = useWindow();
  // A remembered 0 counts as no choice and gives way to the columns of the options.
  const wanted = useRemembered(gridColumns) || options.columns;
  // What stands beside the grid may leave less.
  const [measured, setMeasured] = useState(Number.POSITIVE_INFINITY);
  // Before the first layout the measured width is infinite, so the estimate from the window
  // decides; afterwards the smaller of the two does.
  const room = Math.min(options.gridWidth(width), measured);
  // With a room of 360 and a gap of 8, 360 / 92 leaves 3 whole columns, even if 5 are wanted. A
  // room below 92 would give 0, which is raised to 1 so that the division below holds.
  const columns = Math.max(1, Math.min(wanted, Math.floor(room / (LEAST + options.gap))));
  // Half the gap on each side of a cell adds up to a whole one between neighbours. The height
  // includes the gap, so that the tile itself keeps its 80.
  const cell = {
    width: `${100 / columns}%`,
    height: TILE_HEIGHT + options.gap,
    padding: options.gap / 2,
  } as const;
  const { ink, ...back } = selectedLook(theme);

  // An empty folder doesn't stop here: it still draws the grid, with the tile that leads back out.
  if (tiles.length === 0 && !onLeave) {
    return (
      <View style={styles.scroll}>
        <EmptyState icon="grid-outline" title={t('settings.ecrans.grid.empty')} />
      </View>
    );
  }
  // The padding of the content is taken off both sides of the measured width, as the grid lies
  // within it.
  return (
    <ScrollView
      style={styles.scroll}
      contentContainerStyle={styles.content}
      onLayout={({ nativeEvent }) => setMeasured(nativeEvent.layout.width - 2 * spacing.xs)}
    >
      <View style={[styles.grid, { width: room }]}>
        {onLeave ? (
          <View style={cell}>
            <Touchable onPress={onLeave} style={[styles.back, back]}>
              <Icon name="arrow-back" size={20} color={ink} />
              <Text variant="bodySmall" numberOfLines={1} color={ink}>
                {t('common.back')}
              </Text>
            </Touchable>
          </View>
        ) : null}
        {tiles.map((tile) => (
          <View key={tile.id} style={cell}>
            <BoutonTile
              tile={tile}
              isNarrow={room / columns < NARROW}
              isSelected={state.editMode ? state.selectedIds.has(tile.id) : null}
              onPress={onPress}
            />
          </View>
        ))}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scroll: { flex: 1 },
  content: { padding: spacing.xs },
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  back: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    borderRadius: corners.card,
    borderWidth: 1,
  },
});
