/*
 * Draws a note as a pressable bar, cut to a few lines, or nothing when there is none. Being
 * memoised, it skips a parent's render only if onPress and colors keep their identity too.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import type { ThemeColors } from '../../ui/theme/colors';
import { spacing } from '../../ui/theme/spacing';
import { tint } from '../../ui/theme/tint';

type Props = {
  /**
   * An empty text hides the bar like null does, so a first note has to be started from elsewhere.
   */
  note: string | null | undefined;
  onPress: () => void;
  /**
   * Allows two lines of text instead of three, with a smaller icon and less padding.
   */
  compact?: boolean;
  colors: ThemeColors;
};

/** Shows the ticket's note above its lines; a press edits it. */
export const TicketNoteBar = memo(function TicketNoteBar({ note, onPress, compact = false, colors }: Props) {
  const { t } = useTranslation();
  // Stands after the hook, so the hooks stay the same when a note appears or goes.
  if (!note) return null;
  return (
    <Touchable
      aria-label={t('ticket.components.ticketNote.barLabel')}
      onPress={onPress}
      style={[
        styles.bar,
        compact && styles.compact,
        { backgroundColor: tint(colors.warning), borderColor: colors.borderLight },
      ]}
    >
      <Icon name="create-outline" size={compact ? 16 : 18} color={colors.warning} />
      <Text variant="hint" numberOfLines={compact ? 2 : 3} style={styles.note}>
        {note}
      </Text>
    </Touchable>
  );
});

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 44,
    paddingHorizontal: spacing.snug,
    paddingVertical: spacing.sm,
    borderTopWidth: 1,
    borderBottomWidth: 1,
  },
  compact: { paddingVertical: spacing.xs },
  note: { flex: 1 },
});
