/*
 * A card that acts as a radio button: an optional glyph, a label with its detail, an optional
 * amount and a check mark once chosen. It keeps no state; a press only reports to the caller, who
 * passes the choice back in and sees to it that just one card holds it.
 */
import { StyleSheet } from 'react-native';
import { Icon } from './Icon';
import { LabelWithHint } from './LabelWithHint';
import { Text } from './Text';
import { Touchable } from './Touchable';
import { corners } from './theme/corners';
import { selectedLook } from './theme/selectedLook';
import { spacing } from './theme/spacing';
import { useTheme } from './theme/useTheme';

type Props = {
  icon?: string;
  /**
   * Only matters together with an icon; null is allowed, as in Icon.
   */
  library?: string | null;
  label: string;
  detail?: string;
  /** Stands at the end of the first line. */
  amount?: string;
  isChosen: boolean;
  /**
   * Goes on to the Touchable with the press handler; the card itself looks no different for it.
   */
  disabled?: boolean;
  /** For those who can't see it, where all of its texts would be too many. */
  name?: string;
  onPress: () => void;
};

/** One of several choices of which one holds. */
export function RadioCard({ icon, library, label, detail, amount, isChosen, name, ...press }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  // The ink is taken out because the rest is spread as the box's style. That comes last in the
  // list, so its values win over the plain border.
  const { ink: _, ...selectedBox } = selectedLook(theme);
  return (
    <Touchable
      role="radio"
      aria-checked={isChosen}
      aria-label={name}
      {...press}
      style={[styles.card, { borderColor: colors.border }, isChosen && selectedBox]}
    >
      {icon ? (
        <Icon
          name={icon}
          library={library}
          size={22}
          color={isChosen ? colors.primary : colors.textSecondary}
        />
      ) : null}
      <LabelWithHint label={label} hint={detail} style={styles.texts} />
      {amount ? <Text variant="amount">{amount}</Text> : null}
      {isChosen ? <Icon name="checkmark-circle" size={22} color={colors.primary} /> : null}
    </Touchable>
  );
}

/**
 * With no minimum width the texts can shrink below their content, which leaves the amount and the
 * check mark their room.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    minHeight: 52,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: corners.card,
    borderWidth: 1,
  },
  texts: { flex: 1, minWidth: 0 },
});
