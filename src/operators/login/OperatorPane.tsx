/*
 * Draws the operators as a wrapping grid of tiles on the primary colour and reports the one that
 * is pressed. It keeps no state: the list, the marked id and whether cards are read come in as
 * props, and a press goes back out through onChoose with the whole operator. The window's width
 * decides the side padding, whether the logo is shown, and, through tileLayout, the width handed
 * to each OperatorTile.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { QuilloraMark } from '../../ui/brand/QuilloraMark';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import type { Operator } from '../Operator';
import { OperatorTile } from './OperatorTile';
import { SIDE_PANEL_WIDTH } from './SIDE_PANEL_WIDTH';
import { tileLayout } from './tileLayout';

/**
 * A null list and an empty one look different: null gives the heading over a grid without tiles,
 * while [] gives the message that there is nobody.
 */
type Props = {
  /** Null while they are being read. */
  operators: readonly Operator[] | null;
  selectedId: string | undefined;
  /**
   * Shows or hides the pill beside the heading; no card is read here.
   */
  readsCards: boolean;
  onChoose: (operator: Operator) => void;
};

const WHITE = '#FFFFFF';
/**
 * The grid is padded by this much and its scroll view is pulled out by the same, so the tiles
 * still get exactly the width that was worked out for them. Change one without the other and a
 * full row no longer fits, or no longer fills.
 */
const FRAME = 6;

/** Everybody who may log in, to be found at a glance. */
export function OperatorPane({ operators, selectedId, readsCards, onChoose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { width, isWide } = useWindow();
  const sides = isWide ? 20 : 15;
  // Room is left for the side panel on a wide window only. Wide at 1280: 1280 - 400 - 40 = 840, so
  // four tiles of 202.5. Narrow at 390: 390 - 30 = 360, so two of 176. Without room this is null
  // and no tile is drawn.
  const tiles = tileLayout(width - (isWide ? SIDE_PANEL_WIDTH : 0) - 2 * sides, isWide);
  return (
    <View style={[styles.pane, { backgroundColor: colors.primary, paddingHorizontal: sides }]}>
      {isWide ? null : (
        <View style={styles.logo}>
          <QuilloraMark size={Math.min(0.18 * width, 80)} />
        </View>
      )}
      <View style={[styles.heading, !isWide && styles.centred]}>
        <Text variant="h3" role="heading" color={WHITE}>
          {t('auth.userList')}
        </Text>
        {readsCards ? (
          <View style={styles.pill}>
            <Icon name="radio-outline" size={16} color={WHITE} />
            <Text variant="bodySmall" color={WHITE}>
              {t('auth.nfcActive')}
            </Text>
          </View>
        ) : null}
      </View>
      {operators?.length === 0 ? (
        <View style={styles.empty}>
          <Icon name="people-outline" size={56} color={WHITE} />
          <Text variant="h4" color={WHITE} style={styles.emptyText}>
            {t('auth.noUsers')}
          </Text>
        </View>
      ) : (
        <ScrollView
          style={styles.scroll}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={[styles.grid, { gap: tiles?.gap }]}
        >
          {tiles &&
            operators?.map((operator) => (
              <OperatorTile
                key={operator.id}
                operator={operator}
                width={tiles.width}
                isWide={isWide}
                isSelected={operator.id === selectedId}
                onPress={() => onChoose(operator)}
              />
            ))}
        </ScrollView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  pane: { flex: 1, paddingTop: spacing.md },
  logo: { alignItems: 'center', paddingBottom: spacing.snug },
  heading: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing.snug,
    paddingBottom: spacing.md - FRAME,
  },
  centred: { justifyContent: 'center' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.snug,
    paddingVertical: spacing.xs,
    borderRadius: corners.round,
    backgroundColor: 'rgba(6, 11, 20, 0.32)',
  },
  // The frame around a focused tile needs room inside what scrolls.
  scroll: { marginHorizontal: -FRAME },
  grid: { flexDirection: 'row', flexWrap: 'wrap', padding: FRAME, paddingBottom: spacing.md },
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.md },
  emptyText: { textAlign: 'center' },
});
