/*
 * Draws a labelled group of round swatches, of which the one equal to the given value wears a ring
 * and a tick. The choice isn't held here: a press hands the swatch's colour to the caller, and the
 * mark moves when the caller passes it back as the value. Theme colours serve the ring and the
 * edge of white, while the swatches keep the colours offered.
 */
import { StyleSheet, View } from 'react-native';
import { Icon } from '../Icon';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { corners } from '../theme/corners';
import { DISABLED_OPACITY } from '../theme/DISABLED_OPACITY';
import { kanitHeroLabelStyle } from '../theme/kanitHeroLabelStyle';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';
import { getTextColor } from './tileColors';

/** Else it can't be seen on a light dialog. */
const WHITE = '#FFFFFF';

type Props = {
  label: string;
  /** Each as "#RRGGBB". */
  colors: readonly string[];
  /** May be none of those offered. */
  value: string;
  /**
   * Gets the text just as it was offered, also when the pressed colour is already the chosen one.
   */
  onChange: (color: string) => void;
  disabled?: boolean;
};

/**
 * The offered colours also serve as keys, so each may occur just once in the list.
 */
export function ColorPicker({ label, colors: offered, value, onChange, disabled }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.field}>
      <Text variant="bodySmall" style={kanitHeroLabelStyle}>
        {label}
      </Text>
      <View role="radiogroup" aria-label={label} style={styles.swatches}>
        {offered.map((color) => {
          // Texts are compared, not colours: "#ffcc00" doesn't mark an offered "#FFCC00". A value
          // that isn't offered leaves the whole group without a mark.
          const isChosen = color === value;
          return (
            <Touchable
              key={color}
              role="radio"
              aria-checked={isChosen}
              disabled={disabled}
              aria-label={`${label} ${color}`}
              onPress={() => onChange(color)}
              style={[
                styles.ring,
                isChosen && { borderColor: colors.primary },
                disabled && { opacity: DISABLED_OPACITY },
              ]}
            >
              <View
                style={[
                  styles.swatch,
                  { backgroundColor: color },
                  color === WHITE && { borderWidth: 1, borderColor: colors.border },
                ]}
              >
                {isChosen ? <Icon name="checkmark" size={20} color={getTextColor(color)} /> : null}
              </View>
            </Touchable>
          );
        })}
      </View>
    </View>
  );
}

/**
 * The ring keeps its 2 point border while transparent, so choosing a colour moves nothing: 40 + 2
 * × 3 + 2 × 2 = 50 points across either way.
 */
const styles = StyleSheet.create({
  field: { gap: spacing.xs, maxWidth: '100%' },
  swatches: { flexDirection: 'row', flexWrap: 'wrap' },
  ring: { padding: 3, borderRadius: corners.round, borderWidth: 2, borderColor: 'transparent' },
  swatch: {
    width: 40,
    height: 40,
    borderRadius: corners.round,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
