import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ArticleChoisi } from '../../cart/entry/ArticleChoisi';
import type { ValeurPartagee } from '../../ui/createValeurPartagee';
import { useTheme } from '../../ui/theme/useTheme';
import { ToastRoom } from '../../ui/toasts/ToastRoom';
import { useValeurPartagee } from '../../ui/useValeurPartagee';
import { useWindow } from '../../ui/useWindow';
import { EmptyCatalogue } from './EmptyCatalogue';
import { ArticleGrid } from './grid/ArticleGrid';
import { ScreenTabs } from './tabs/ScreenTabs';
import { useEcrans } from './useEcrans';

/** Three rows of small tiles. */
const COMPACT_HEIGHT = 166.4;

type Props = {
  ecranSelectionne: ValeurPartagee<string | null>;
  onCategorySelect: (ecranId: string) => void;
  onArticleSelect: (articles: readonly ArticleChoisi[]) => void;
  /** How many tiles, and how many tabs, stand beside each other. */
  gridColumns?: number;
  /** How many rows of tabs are in sight. */
  gridRows?: number;
  compact?: boolean;
};

/** The catalogue on the sale screen: the articles of one screen, and below them the tabs of all screens. */
export const CenterArea = memo(function CenterArea({
  ecranSelectionne,
  onCategorySelect,
  onArticleSelect,
  gridColumns = 5,
  gridRows = 4,
  compact = false,
}: Props) {
  const { colors } = useTheme();
  const { isWide } = useWindow();
  const isEmpty = useEcrans().length === 0;
  const selected = useValeurPartagee(ecranSelectionne);
  return (
    <View style={compact ? null : styles.area}>
      <View style={compact ? styles.compactGrid : [styles.grid, { padding: isWide ? 10 : 5 }]}>
        {isEmpty ? (
          <EmptyCatalogue compact={compact} />
        ) : (
          <ArticleGrid
            selectedCategory={selected}
            onArticleSelect={onArticleSelect}
            gridColumns={gridColumns}
            compact={compact}
          />
        )}
        {isWide || compact ? null : (
          // Over the tiles: if it made the list shorter, that would scroll under the finger.
          <View style={[styles.notices, { backgroundColor: colors.background }]}>
            <ToastRoom />
          </View>
        )}
      </View>
      <ScreenTabs
        selected={selected}
        onSelect={onCategorySelect}
        columns={gridColumns}
        rows={gridRows}
        compact={compact}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  area: { flex: 1, minHeight: 0 },
  grid: { flex: 1, minHeight: 0 },
  notices: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    maxHeight: '50%',
    pointerEvents: 'box-none',
  },
  compactGrid: { height: COMPACT_HEIGHT, paddingVertical: 4 },
});
