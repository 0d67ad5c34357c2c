import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Chip } from '../Chip';
import { Icon } from '../Icon';
import { Text } from '../Text';
import { Touchable } from '../Touchable';
import { useTheme } from '../theme/useTheme';

type Props = {
  title: string;
  subtitle?: string;
  /** At the trailing side. */
  value?: string;
  icon?: string;
  /** Replaces the icon. */
  leading?: ReactNode;
  badge?: string;
  chips?: readonly string[];
  /** Controls at the trailing side. */
  actions?: ReactNode;
  isInactive?: boolean;
  inactiveLabel?: string;
  onPress?: () => void;
  isDisabled?: boolean;
  /** Unset, the chevron shows exactly when the row can be pressed. */
  showChevron?: boolean;
  accessibilityLabel?: string;
};

export function SettingsListRow({
  title,
  subtitle,
  value,
  icon,
  leading,
  badge,
  chips = [],
  actions,
  isInactive = false,
  inactiveLabel,
  onPress,
  isDisabled = false,
  showChevron,
  accessibilityLabel = title,
}: Props) {
  const { colors } = useTheme();
  const canPress = onPress !== undefined && !isDisabled;
  const ink = isInactive ? colors.textSecondary : colors.text;
  const content = (
    <>
      <View style={styles.leading}>
        {leading ?? (icon ? <Icon name={icon} size={20} color={colors.textSecondary} /> : null)}
      </View>
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          {isInactive ? <View style={[styles.dot, { backgroundColor: colors.textTertiary }]} /> : null}
          <Text numberOfLines={1} color={ink} style={styles.title}>
            {isInactive && inactiveLabel ? `${title} (${inactiveLabel.toLowerCase()})` : title}
          </Text>
          {badge ? (
            <View style={[styles.badge, { backgroundColor: colors.surfaceVariant }]}>
              <Text color={colors.textSecondary} style={styles.badgeText}>
                {badge}
              </Text>
            </View>
          ) : null}
        </View>
        {subtitle ? (
          <Text numberOfLines={1} color={colors.textSecondary} style={styles.subtitle}>
            {subtitle}
          </Text>
        ) : null}
        {chips.length > 0 ? (
          <View style={styles.chips}>
            {chips.map((chip) => (
              <Chip key={chip} label={chip} />
            ))}
          </View>
        ) : null}
      </View>
      {value ? (
        <Text numberOfLines={1} color={ink} style={styles.value}>
          {value}
        </Text>
      ) : null}
      {actions}
      {(showChevron ?? canPress) ? (
        <Icon name="chevron-forward" size={18} color={colors.textTertiary} />
      ) : null}
    </>
  );
  if (!canPress) return <View style={[styles.row, isDisabled && styles.disabled]}>{content}</View>;
  return (
    <Touchable
      aria-label={accessibilityLabel}
      onPress={onPress}
      style={styles.row}
      pressedStyle={{ backgroundColor: colors.surfaceVariant }}
    >
      {content}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 60,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  disabled: { opacity: 0.5 },
  leading: { width: 24, alignItems: 'center' },
  texts: { flex: 1, minWidth: 0 },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  title: { fontSize: 15, fontWeight: '600', flexShrink: 1 },
  subtitle: { fontSize: 13 },
  badge: { borderRadius: 9999, paddingHorizontal: 8, paddingVertical: 2 },
  badgeText: { fontSize: 11, fontWeight: '600' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, paddingTop: 4 },
  value: { fontSize: 15, fontWeight: '600', textAlign: 'right' },
});
