/*
 * Draws one operator as a pressable tile: initials in a circle, the name, the group in a badge,
 * and a lock when there is a PIN. The group's colour drives the look, with getTextColor giving
 * what is to be read against it. Width and selection come from the parent, so the tile holds no
 * state of its own.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { getTextColor } from '../../ui/colors/tileColors';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { Operator } from '../Operator';
import { operatorName } from '../operatorName';

type Props = {
  operator: Operator;
  width: number;
  isWide: boolean;
  isSelected: boolean;
  onPress: () => void;
};

/**
 * Takes the first character of each trimmed name, first name first: " Anne" and "Durand" give
 * "AD". Spreading the string keeps a character made of two code units whole, where indexing the
 * string itself would cut it. A blank name adds nothing.
 */
const initials = ({ prenom, nom }: Operator) =>
  [prenom, nom]
    .map((name) => [...name.trim()][0] ?? '')
    .join('')
    .toUpperCase();

export function OperatorTile({ operator, width, isWide, isSelected, onPress }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const name = operatorName(operator);
  // An operator without a group, or whose group has no colour, gets the primary colour. The circle
  // has it behind the initials, while the badge swaps the pair and writes with it on the
  // contrasting colour.
  const color = operator.groupe?.couleur ?? colors.primary;
  const size = isWide ? 44 : 40;
  return (
    <Touchable
      aria-label={name}
      onPress={onPress}
      style={[styles.tile, { width }, isSelected && styles.selected]}
      pressedStyle={styles.pressed}
    >
      <View style={[styles.avatar, { width: size, height: size, backgroundColor: color }]}>
        <Text variant="row" color={getTextColor(color)}>
          {initials(operator)}
        </Text>
      </View>
      <Text variant="title" color="#FFFFFF" style={styles.name} numberOfLines={2}>
        {name}
      </Text>
      <View style={[styles.badge, { backgroundColor: getTextColor(color) }]}>
        <Text variant="caption" color={color} style={styles.group} numberOfLines={1}>
          {(operator.groupe?.nom ?? t('topBar.user.defaultRole')).toUpperCase()}
        </Text>
      </View>
      {operator.hasPin ? (
        <View style={styles.lock}>
          <Icon name="lock-closed" size={16} color="#FFFFFF" />
        </View>
      ) : null}
    </Touchable>
  );
}

/**
 * Each tile carries a transparent border of 2 from the start, so selecting one recolours it and
 * nothing inside moves.
 */
const styles = StyleSheet.create({
  tile: {
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: 10,
    paddingVertical: 18,
    borderRadius: corners.panel,
    borderWidth: 2,
    borderColor: 'transparent',
    backgroundColor: 'rgba(6, 11, 20, 0.32)',
  },
  selected: { borderColor: '#FFFFFF', backgroundColor: 'rgba(6, 11, 20, 0.5)' },
  pressed: { backgroundColor: 'rgba(6, 11, 20, 0.6)' },
  avatar: { borderRadius: corners.round, alignItems: 'center', justifyContent: 'center' },
  name: { maxWidth: '100%', textAlign: 'center' },
  badge: { borderRadius: corners.round, paddingHorizontal: 10, paddingVertical: 2, maxWidth: '100%' },
  group: { fontWeight: '600', letterSpacing: 0.5 },
  lock: { position: 'absolute', top: 12, right: 12, opacity: 0.8 },
});
