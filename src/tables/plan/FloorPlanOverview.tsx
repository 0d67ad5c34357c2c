/*
 * Draws a small square for each table, grouped by room, below a count for the whole plan. The
 * rooms and their order come from the counts per room, the tables from the elements, and the look
 * of each square from its state. The counts are given, not reckoned here, so the caller has to
 * keep them in step with the elements and the states.
 */
import { memo, useMemo } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { EmptyState } from '../../ui/EmptyState';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { comparerCodesNaturellement } from './codes';
import type { CompteSalle } from './compterParSalle';
import type { ElementVue } from './ElementVue';
import type { EtatTable } from './EtatTable';
import { tableFill } from './tableFill';
import { tablesDuPlan } from './tablesDuPlan';

type Props = {
  elements: readonly ElementVue[];
  /**
   * Needs an entry for each table that is drawn, free ones included.
   */
  etats: ReadonlyMap<string, EtatTable>;
  /**
   * Decides which rooms are shown: a table whose room isn't in it doesn't appear.
   */
  parSalle: readonly CompteSalle[];
  total: number;
  occupees: number;
  locks: ReadonlyMap<string, string>;
  onSelectTable: (table: string) => void;
};

/** All tables of all rooms at a glance. */
export function FloorPlanOverview({
  elements,
  etats,
  parSalle,
  total,
  occupees,
  locks,
  onSelectTable,
}: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Sorted once for all rooms. The filter below keeps the order, so the tables of each room come
  // out sorted as well.
  const tables = useMemo(
    () => tablesDuPlan(elements).sort((a, b) => comparerCodesNaturellement(a.codeTable, b.codeTable)),
    [elements],
  );
  // Depends on the rooms and not on the tables: a room without tables still gets its heading.
  if (parSalle.length === 0)
    return (
      <EmptyState
        icon="grid-outline"
        title={t('floorPlan.empty.noSalle')}
        message={t('floorPlan.empty.noSalleHint')}
      />
    );
  // What is left of a room's entry after its id and name goes to the translation as it is, so the
  // fields must be named as the text expects them.
  return (
    <ScrollView contentContainerStyle={styles.rooms}>
      <Text variant="row">{t('floorPlan.counter', { occupees, total })}</Text>
      {parSalle.map(({ salleId, nom, ...count }) => (
        <View key={salleId} style={styles.room}>
          <View style={styles.heading}>
            <Text variant="row">{nom}</Text>
            <Text variant="hint" color={colors.textSecondary}>
              {t('floorPlan.salleCounter', count)}
            </Text>
          </View>
          <View style={styles.cells}>
            {tables
              .filter(({ element }) => element.salleId === salleId)
              .map(({ element, cle }) => {
                // A table without a state would break the whole overview, as its name is read from
                // the state just below.
                const etat = etats.get(cle)!;
                // The square shows the plan's code, while the lock and the tap go by the name in
                // the state, by which the order is found.
                return (
                  <Cell
                    key={element.id}
                    code={element.codeTable!}
                    etat={etat}
                    isLocked={locks.has(etat.table)}
                    onPress={onSelectTable}
                  />
                );
              })}
          </View>
        </View>
      ))}
    </ScrollView>
  );
}

type CellProps = { code: string; etat: EtatTable; isLocked: boolean; onPress: (table: string) => void };

/**
 * Remembered, so that a change to one table redraws its own square and not the others, as long as
 * their states and the handler stay the same objects.
 */
const Cell = memo(function Cell({ code, etat, isLocked, onPress }: CellProps) {
  const theme = useTheme();
  const { colors } = theme;
  // The ink is for the text; what remains is the style of the layer behind it.
  const { ink, ...fill } = tableFill(etat, theme);
  // Later styles win. A lock replaces the edge of a free table, and a waiting bill makes the edge
  // three times as thick, in grey if the table is also locked. The fill lies in a layer of its
  // own, so that its style doesn't touch the text.
  return (
    <Touchable
      aria-label={code}
      onPress={() => onPress(etat.table)}
      style={[
        styles.cell,
        !etat.occupee && { borderWidth: StyleSheet.hairlineWidth, borderColor: colors.border },
        isLocked && {
          borderWidth: StyleSheet.hairlineWidth,
          borderColor: colors.textSecondary,
          opacity: 0.5,
        },
        etat.enAttente && {
          borderWidth: 3 * StyleSheet.hairlineWidth,
          borderColor: isLocked ? colors.textSecondary : colors.text,
        },
      ]}
    >
      <View style={[StyleSheet.absoluteFill, fill, isLocked && styles.full]} />
      <Text numberOfLines={1} color={ink ?? colors.textSecondary} style={styles.code}>
        {code}
      </Text>
    </Touchable>
  );
});

/**
 * A locked square is already at half opacity as a whole. "full" sets its fill to 1, since an
 * opacity of the fill's own would be multiplied with that and make it paler still.
 */
const styles = StyleSheet.create({
  rooms: { gap: spacing.md, paddingBottom: spacing.md },
  room: { gap: spacing.sm },
  heading: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.sm },
  cells: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  cell: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: corners.control,
  },
  full: { opacity: 1 },
  code: { fontWeight: '600', fontVariant: ['tabular-nums'] },
});
