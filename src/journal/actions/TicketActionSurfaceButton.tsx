/*
 * Draws one pressable card with an icon, a title and a hint; it keeps no state and leaves it to
 * the caller what a press does and when the card is disabled.
 */
import { StyleSheet } from 'react-native';
import { Icon } from '../../ui/Icon';
import { LabelWithHint } from '../../ui/LabelWithHint';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { DISABLED_OPACITY } from '../../ui/theme/DISABLED_OPACITY';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  icon: string;
  title: string;
  subtitle: string;
  /** Warns of what the action does; the title has it too. */
  tone?: 'warning' | 'error' | 'success';
  /**
   * Reaches the touchable and also dims the whole card.
   */
  disabled?: boolean;
  onPress: () => void;
};

/** One thing that can be done with a stored sale. */
export function TicketActionSurfaceButton({ icon, title, subtitle, tone, disabled, onPress }: Props) {
  // A tone is used directly as the name of a theme colour, so a new tone needs a colour of the
  // same name. Without one, the icon takes the primary colour and the title that of plain text.
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={title}
      disabled={disabled}
      onPress={onPress}
      style={[styles.card, { borderColor: colors.border }, disabled && styles.disabled]}
    >
      <Icon name={icon} size={24} color={colors[tone ?? 'primary']} />
      <LabelWithHint label={title} hint={subtitle} color={colors[tone ?? 'text']} style={styles.texts} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: corners.card,
    borderWidth: 1,
  },
  texts: { flex: 1 },
  disabled: { opacity: DISABLED_OPACITY },
});
