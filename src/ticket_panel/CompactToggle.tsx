/*
 * Draws a bar that tells whether the ticket is folded and reports a press. It holds no state:
 * nothing changes until the parent passes another isCollapsed.
 */
import { StyleSheet } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { useTheme } from '../ui/theme/useTheme';

/**
 * onPress may be undefined but can't be left out, so each caller has to decide.
 */
type Props = { isCollapsed: boolean; onPress: (() => void) | undefined };

/** Changes between the whole ticket and the articles, where there is room for one of them. */
export function CompactToggle({ isCollapsed, onPress }: Props) {
  // Arrow, text and aria-expanded all follow isCollapsed and have to agree: when folded, the arrow
  // points down and the text offers to expand.
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <Touchable
      aria-expanded={!isCollapsed}
      onPress={onPress}
      style={[styles.toggle, { backgroundColor: colors.surface, borderColor: colors.border }]}
    >
      <Icon name={isCollapsed ? 'chevron-down' : 'chevron-up'} size={15} color={colors.textSecondary} />
      <Text color={colors.textSecondary} style={styles.label}>
        {t(isCollapsed ? 'ticket.panel.expandTicket' : 'ticket.panel.collapseTicket')}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  toggle: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: 36,
    borderTopWidth: 1,
  },
  label: { fontSize: 13, lineHeight: 18 },
});
