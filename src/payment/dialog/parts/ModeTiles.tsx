/*
 * Lays out the ways to pay as tiles, marks the selected one and dims those that can't be used now.
 * It holds no state: the caller gives the selection and the test for what can serve, and gets the
 * pressed mode back through `onSelect`.
 */
import { StyleSheet, View } from 'react-native';
import type { ModeChoisi } from '../../../cart/paiements/PaymentEntry';
import { Icon } from '../../../ui/Icon';
import { Text } from '../../../ui/Text';
import { Touchable } from '../../../ui/Touchable';
import { corners } from '../../../ui/theme/corners';
import { selectedLook } from '../../../ui/theme/selectedLook';
import { spacing } from '../../../ui/theme/spacing';
import { useTheme } from '../../../ui/theme/useTheme';

type Props = {
  modes: readonly ModeChoisi[];
  /**
   * Undefined leaves all tiles unselected.
   */
  selectedId: string | undefined;
  /**
   * Asked for every tile on each render, so it should be quick and free of side effects.
   */
  canServe: (mode: ModeChoisi) => boolean;
  onSelect: (mode: ModeChoisi) => void;
};

/** The ways to pay, two in a row. */
export function ModeTiles({ modes, selectedId, canServe, onSelect }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  const { ink, ...selectedBox } = selectedLook(theme);
  return (
    <View style={styles.tiles}>
      {modes.map((mode) => {
        // Selection and availability are separate: a selected mode that can no longer serve keeps
        // its selected look, but is dimmed and can't be pressed.
        const isSelected = mode.id === selectedId;
        const isInert = !canServe(mode);
        return (
          <Touchable
            key={mode.id}
            aria-pressed={isSelected}
            disabled={isInert}
            onPress={() => onSelect(mode)}
            style={[
              styles.tile,
              isSelected ? selectedBox : { backgroundColor: colors.surface, borderColor: colors.borderLight },
              isInert && styles.inert,
            ]}
          >
            <View
              style={[styles.icon, { backgroundColor: isSelected ? colors.primary : colors.surfaceVariant }]}
            >
              <Icon
                name={mode.icone || 'card'}
                library={mode.library}
                size={22}
                color={isSelected ? colors.onPrimary : colors.text}
              />
            </View>
            <Text variant="row" numberOfLines={2} color={isSelected ? ink : colors.text} style={styles.label}>
              {mode.libelle}
            </Text>
          </Touchable>
        );
      })}
      {modes.length % 2 === 1 ? <View style={styles.free} /> : null}
    </View>
  );
}

/**
 * Two bases of 45% and their gap fit in a row and a third doesn't; `flexGrow` then fills what is
 * left. That would stretch a lone last tile over the whole row, so an odd count, such as 5, gets
 * an invisible `free` box beside it, while 4 needs none.
 */
const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  tile: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    flexGrow: 1,
    flexBasis: '45%',
    // With less, one in a row has the room for its words.
    minWidth: 140,
    minHeight: 64,
    padding: spacing.snug,
    borderWidth: 2,
    borderRadius: corners.card,
  },
  // Keeps the last tile as wide as the others.
  free: { flexGrow: 1, flexBasis: '45%' },
  inert: { opacity: 0.35 },
  icon: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.control,
  },
  label: { flex: 1 },
});
