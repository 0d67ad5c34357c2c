/*
 * Shows a warning line with the courses of the cart, or of the given part of it, that
 * uncalledCourses still finds, and follows the cart as it changes.
 */
import { StyleSheet, View } from 'react-native';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';
import { useTheme } from '../../ui/theme/useTheme';
import type { SeparationContext } from '../separation/SeparationContext';
import { uncalledCourses } from './uncalledCourses';

/** Names the courses that nobody can call any more once the bill is paid; nothing when there are none. */
export function CoursesToCall({ part }: { part?: SeparationContext | null | undefined }) {
  // The hooks all run before the early return, as React needs them in the same order at each
  // render.
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Joined inside the selector: equal names give an equal string, where a new array would differ
  // each time. No courses give an empty string, which hides the line.
  const suites = useTicketSelector((cart) => uncalledCourses(cart, part).join(', '));
  if (!suites) return null;
  return (
    <View role="status" style={[styles.line, { backgroundColor: tint(colors.warning) }]}>
      <Icon name="hourglass-outline" size={20} color={colors.warning} />
      <Text style={styles.text}>{t('ticket.components.suites.notCalled', { suites })}</Text>
    </View>
  );
}

/**
 * The text takes the width that the icon leaves, so a long list of courses wraps within the row.
 */
const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingVertical: spacing.sm,
    paddingHorizontal: spacing.md,
  },
  text: { flex: 1 },
});
