/*
 * Draws one entry of the terminal's log: level icon, action chip, time and message, with the
 * details beneath once it is open. The parent decides whether it is open; the row only reports its
 * id when touched. It is memoized by a shallow comparison of its props, so a change within `entry`
 * shows reliably only if a new object is passed.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { FieldsOf } from '../../data/copyFields';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { formatTimestamp, getActionChipColor, getLevelColor, getLevelIconName } from './logLook';

type Props = {
  entry: FieldsOf<'TpeLog'>;
  isOpen: boolean;
  /** Must stay the same function. */
  onPress: (id: string) => void;
};

/** One step that the register took with the terminal; a touch shows all that is known of it. */
export const LogRow = memo(function LogRow({ entry, isOpen, onPress }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { id, level, action, message, details, timestamp } = entry;
  // The level alone colors the icon and the left edge, while action and level together choose the
  // chip's color.
  const ink = getLevelColor(level, colors);
  // `getActionChipColor` answers with one of these three names, which is turned into a theme color
  // here.
  const chip = { danger: colors.error, success: colors.success, default: colors.textSecondary };
  const frame = isOpen ? colors.primary : colors.borderLight;
  // The '29' appended to the chip's color is its opacity in hex: 0x29 is 41, and 41 of 255 is
  // about 16 %. This needs theme colors in the form '#RRGGBB'. A closed row cuts the message to
  // two lines.
  return (
    <Touchable
      aria-expanded={isOpen}
      onPress={() => onPress(id)}
      style={[
        styles.row,
        {
          backgroundColor: isOpen ? colors.surfaceVariant : colors.surface,
          borderColor: frame,
          borderLeftColor: ink,
        },
      ]}
    >
      <View style={styles.first}>
        <Icon name={getLevelIconName(level)} size={18} color={ink} />
        <View style={styles.action}>
          <View style={[styles.chip, { backgroundColor: `${chip[getActionChipColor(action, level)]}29` }]}>
            <Text variant="badge" numberOfLines={1}>
              {action}
            </Text>
          </View>
        </View>
        <Text variant="hint" color={colors.textSecondary} style={styles.time}>
          {formatTimestamp(timestamp)}
        </Text>
      </View>
      <Text variant="hint" numberOfLines={isOpen ? undefined : 2}>
        {message}
      </Text>
      {isOpen && details ? (
        <View style={[styles.details, { backgroundColor: colors.surface, borderColor: colors.border }]}>
          <Text variant="hint" color={colors.textSecondary}>
            {t('reports.tpeLogs.details')}
          </Text>
          <Text variant="hint" style={styles.text}>
            {details}
          </Text>
        </View>
      ) : null}
    </Touchable>
  );
});

/**
 * The left border is wider than the others, so the level's color reads as a stripe. `action` takes
 * the free width and pushes the time to the right edge; equally wide digits keep the times of
 * successive rows aligned.
 */
const styles = StyleSheet.create({
  row: {
    gap: spacing.xs,
    marginBottom: spacing.sm,
    padding: spacing.snug,
    borderRadius: corners.control,
    borderWidth: 1,
    borderLeftWidth: 4,
  },
  first: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  action: { flex: 1, flexDirection: 'row' },
  chip: { flexShrink: 1, paddingHorizontal: spacing.sm, paddingVertical: 2, borderRadius: corners.round },
  time: { fontVariant: ['tabular-nums'] },
  details: { gap: spacing.xs, padding: spacing.snug, borderWidth: 1, borderRadius: corners.control },
  text: { fontFamily: 'monospace' },
});
