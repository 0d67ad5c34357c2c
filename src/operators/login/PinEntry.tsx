/*
 * Shows whose PIN is wanted, with the dots, the pad and the log-in button, and turns touches and
 * keys into calls to its parent. The digits live with the parent: a press goes out through a
 * callback and comes back as a new count. No PIN is checked here; the parent supplies the shaking
 * style, and shaking picks the part that wears it.
 */
import { Animated, ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { IconButton } from '../../ui/IconButton';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useKeys } from '../../ui/useKeys';
import type { Operator } from '../Operator';
import { operatorName } from '../operatorName';
import { PinDots } from './PinDots';
import { PinNumericPad } from './PinNumericPad';

type Props = {
  operator: Operator;
  /** How many digits are typed. */
  count: number;
  isBusy: boolean;
  /**
   * Governs the arrow and the Escape key alike.
   */
  canGoBack: boolean;
  /** What shakes after a wrong PIN. */
  shaking: 'everything' | 'dots';
  /**
   * Goes into the style of an Animated.View, so it may hold animated values.
   */
  shake: object;
  onDigit: (digit: string) => void;
  onDelete: () => void;
  onClear: () => void;
  onSubmit: () => void;
  onBack: () => void;
};

/** Asks the chosen operator's PIN, by touch or by the digits of a keyboard. */
export function PinEntry(props: Props) {
  const { operator, count, isBusy, canGoBack, shaking, shake } = props;
  const { colors } = useTheme();
  const { t } = useTranslation();

  // Answers true for a key it acted on and false for the others, Escape among them when there is
  // no way back. The pattern takes a single digit, so "5" is typed and "F5" is not. Enter calls
  // onSubmit at a count of 0 too, where the button is disabled, so the parent has to expect that.
  useKeys((key) => {
    if (/^\d$/.test(key)) props.onDigit(key);
    else if (key === 'Backspace') props.onDelete();
    else if (key === 'Enter') props.onSubmit();
    else if (key === 'Escape' && canGoBack) props.onBack();
    else return false;
    return true;
  });

  return (
    <ScrollView contentContainerStyle={styles.place}>
      <Animated.View style={[styles.entry, shaking === 'everything' && shake]}>
        <View style={styles.operator}>
          <IconButton
            icon="arrow-back"
            label={t('auth.accessibility.backToUsers')}
            onPress={props.onBack}
            disabled={!canGoBack}
          />
          <View style={styles.names}>
            <Text variant="h4" role="heading" numberOfLines={1}>
              {operatorName(operator)}
            </Text>
            <Text variant="bodySmall" color={colors.textSecondary} numberOfLines={1}>
              {operator.groupe?.nom ?? t('common.noGroup')}
            </Text>
          </View>
        </View>
        <Animated.View style={shaking === 'dots' && shake}>
          <PinDots count={count} />
        </Animated.View>
        <PinNumericPad onNumberPress={props.onDigit} onDelete={props.onDelete} onClear={props.onClear} />
        <Button
          size="lg"
          icon="log-in-outline"
          title={t('auth.login')}
          disabled={count === 0}
          loading={isBusy}
          onPress={props.onSubmit}
        />
      </Animated.View>
    </ScrollView>
  );
}

/**
 * In place, flexGrow stretches the content to a tall window, where it is centred, and still lets
 * it outgrow a short one and scroll.
 */
const styles = StyleSheet.create({
  place: { flexGrow: 1, justifyContent: 'center', padding: spacing.md },
  entry: { gap: spacing.md, width: '100%', maxWidth: 440, alignSelf: 'center' },
  operator: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  names: { flex: 1 },
});
