/*
 * Draws a centred column of a glyph, a title, a message and an action, in that order. Only the
 * glyph is always there; a part left out takes no gap with it. NotYet fills a whole page with it,
 * giving just a glyph and a title.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Text } from './Text';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

type Props = {
  /**
   * Handed to Icon without a library, so the name has to be in its usual set; an unknown one
   * leaves an empty square.
   */
  icon: string;
  iconSize?: number;
  title?: string;
  message?: string;
  /** What to do about it, usually a button. */
  action?: ReactNode;
};

/** Stands where a list has nothing to show. */
export function EmptyState({ icon, iconSize = 48, title, message, action }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.state}>
      <Icon name={icon} size={iconSize} color={colors.textTertiary} />
      {title ? (
        <Text variant="title" style={styles.centred}>
          {title}
        </Text>
      ) : null}
      {message ? (
        <Text variant="hint" color={colors.textSecondary} style={[styles.centred, styles.message]}>
          {message}
        </Text>
      ) : null}
      {action}
    </View>
  );
}

/**
 * The message wraps at 420 even where the window is wider.
 */
const styles = StyleSheet.create({
  state: { alignItems: 'center', justifyContent: 'center', gap: spacing.snug, padding: spacing.xl },
  centred: { textAlign: 'center' },
  message: { maxWidth: 420 },
});
