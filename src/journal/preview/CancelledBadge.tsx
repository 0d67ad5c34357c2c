/*
 * Draws a small label with a cross on the theme's error colour, its text taken from the
 * translations. It takes no props and checks nothing, so whoever renders it must first see that
 * the ticket is cancelled.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

/** Marks a ticket that no longer counts. */
export function CancelledBadge() {
  // Theme and translation come from hooks, so the parent has nothing to pass.
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={[styles.badge, { backgroundColor: colors.error }]}>
      <Icon name="close-circle" size={14} color={colors.onPrimary} />
      <Text variant="badge" color={colors.onPrimary}>
        {t('ticket.components.ticketPreview.canceled')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: 3,
    borderRadius: corners.round,
  },
});
