/*
 * Shows a login button while there is no current operator, and otherwise a chip with name, group
 * and a coloured avatar. Both report through the same onPress, so it is the caller that carries
 * out the login or logout; the change shows here once the current operator changes.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { operatorName } from '../../operators/operatorName';
import { useCurrentOperator } from '../../operators/useCurrentOperator';
import { Button } from '../../ui/Button';
import { getTextColor } from '../../ui/colors/tileColors';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

/** Who works here, and the way out; the way in when nobody does. */
export const OperatorArea = memo(function OperatorArea({ onPress }: { onPress: () => void }) {
  const operator = useCurrentOperator();
  const { colors } = useTheme();
  const { t } = useTranslation();
  if (!operator) return <Button icon="log-in" title={t('topBar.user.login')} onPress={onPress} />;
  // An operator without a group, or whose group has no colour, gets the primary colour. The icon's
  // colour is derived from the same value, so the two must be changed together.
  const color = operator.groupe?.couleur ?? colors.primary;
  return (
    <Touchable
      aria-label={t('topBar.user.logout')}
      onPress={onPress}
      style={[styles.chip, { backgroundColor: colors.surfaceVariant }]}
    >
      <View style={[styles.avatar, { backgroundColor: color }]}>
        <Icon name="person" size={18} color={getTextColor(color)} />
      </View>
      <View style={styles.names}>
        <Text numberOfLines={1} variant="row">
          {operatorName(operator)}
        </Text>
        <Text numberOfLines={1} variant="hint" color={colors.textSecondary}>
          {operator.groupe?.nom ?? t('topBar.user.defaultRole')}
        </Text>
      </View>
    </Touchable>
  );
});

/**
 * The huge flexShrink makes the chip give way first: beside a neighbour of equal width with a
 * shrink of 1, it takes about 99.9 of 100 missing points, but stops at its minWidth of 120.
 */
const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    flexShrink: 1000,
    minWidth: 120,
    height: 48,
    paddingLeft: 6,
    paddingRight: spacing.md,
    borderRadius: corners.round,
  },
  avatar: {
    width: 36,
    height: 36,
    borderRadius: corners.round,
    alignItems: 'center',
    justifyContent: 'center',
  },
  names: { flexShrink: 1, minWidth: 0 },
});
