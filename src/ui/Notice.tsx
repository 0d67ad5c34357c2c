/*
 * Shows a text beside a glyph in a box, all led by one tone: it picks the theme colour for the
 * glyph, and a tint of it for the background. The text keeps its usual colour.
 */
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Text } from './Text';
import { corners } from './theme/corners';
import { spacing } from './theme/spacing';
import { tint } from './theme/tint';
import { useTheme } from './theme/useTheme';

/**
 * Warning and error share a glyph and differ by colour alone.
 */
type Props = { text: string; tone?: 'primary' | 'warning' | 'error' };

/** Explains what stands around it, or warns of it. */
export function Notice({ text, tone = 'primary' }: Props) {
  const color = useTheme().colors[tone];
  return (
    <View style={[styles.box, { backgroundColor: tint(color) }]}>
      <Icon
        name={tone === 'primary' ? 'information-circle-outline' : 'warning-outline'}
        size={20}
        color={color}
      />
      <Text variant="hint" style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

/**
 * The text takes the rest of the row and wraps there.
 */
const styles = StyleSheet.create({
  box: { flexDirection: 'row', gap: spacing.sm, padding: spacing.snug, borderRadius: corners.card },
  text: { flex: 1 },
});
