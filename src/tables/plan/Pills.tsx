/*
 * Draws a scrolling row of pills from ids and names and marks the one whose id equals the value.
 * It keeps no state of its own: a tap hands the id to onChange, and the mark moves only when the
 * parent passes a new value.
 */
import { ScrollView, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

/**
 * The id type is a parameter so that a list with a null entry, as in the server filter, gets null
 * back in onChange, while the room tabs deal in strings alone.
 */
type Props<I extends string | null> = {
  /** Stands before them. */
  label?: string;
  pills: readonly { readonly id: I; readonly nom: string }[];
  /**
   * If no pill has this id, none is marked.
   */
  value: I;
  onChange: (id: I) => void;
  style?: StyleProp<ViewStyle>;
};

/** A row of choices, one of them taken; it scrolls where there are many. */
export function Pills<I extends string | null>({ label, pills, value, onChange, style }: Props<I>) {
  const { colors } = useTheme();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={[styles.row, style]}
      contentContainerStyle={styles.content}
    >
      {label ? (
        <Text variant="hint" color={colors.textSecondary}>
          {label}
        </Text>
      ) : null}
      {pills.map(({ id, nom }) => {
        const isChosen = id === value;
        // A tap on the chosen pill calls onChange too, with the same id.
        return (
          <Touchable
            key={id}
            aria-pressed={isChosen}
            onPress={() => onChange(id)}
            style={[
              styles.pill,
              { borderColor: colors.border, backgroundColor: colors.surface },
              isChosen && { borderColor: colors.primary, backgroundColor: colors.primary },
            ]}
          >
            <Text variant="row" numberOfLines={1} color={isChosen ? colors.onPrimary : colors.text}>
              {nom}
            </Text>
          </Touchable>
        );
      })}
    </ScrollView>
  );
}

/**
 * The row takes no spare space but may shrink, and then scrolls. A caller's style comes after it
 * and can override this.
 */
const styles = StyleSheet.create({
  row: { flexGrow: 0, flexShrink: 1, minHeight: 48 },
  content: { alignItems: 'center', gap: spacing.sm },
  pill: {
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: corners.round,
  },
});
