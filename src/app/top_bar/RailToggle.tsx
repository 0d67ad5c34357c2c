/*
 * Draws the button that folds the action rail, with an arrow that turns as the rail moves. The
 * open state comes from the caller; a change of it or of the side starts the turn.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { RAIL_ANIM_DUREE } from '../../sale/rail/RAIL_ANIM_DUREE';
import { RAIL_WIDTH } from '../../sale/rail/RAIL_WIDTH';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { useTheme } from '../../ui/theme/useTheme';

type Props = { side: 'left' | 'right'; railOpen: boolean; onPress: () => void };

/** Folds and unfolds the action rail, right above it. Its arrow points where the rail will go. */
export function RailToggle({ side, railOpen, onPress }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Zero leaves the arrow pointing right, one turns it left. A right rail that is open gives 0, as
  // it will leave to the right; closed, it gives 1. A left rail is the reverse.
  const halfTurns = railOpen === (side === 'right') ? 0 : 1;
  // Starts at the present direction, so nothing turns on mount, and the same value is kept across
  // renders.
  const [turn] = useState(() => new Animated.Value(halfTurns));
  useEffect(() => {
    Animated.timing(turn, {
      toValue: halfTurns,
      duration: RAIL_ANIM_DUREE,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    }).start();
  }, [halfTurns, turn]);
  const rotate = turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '180deg'] });
  return (
    <Touchable aria-expanded={railOpen} onPress={onPress} style={styles.toggle}>
      <Animated.View style={{ transform: [{ rotate }] }}>
        <Icon name="chevron-forward" size={20} color={colors.textSecondary} />
      </Animated.View>
      <Text variant="hint" color={colors.textSecondary}>
        {t('ticket.components.actionRail.toggleLabel')}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  toggle: { width: RAIL_WIDTH, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
});
