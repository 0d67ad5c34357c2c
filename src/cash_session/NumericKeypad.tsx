/*
 * Turns key presses into the next version of a text and hands that to the owner through callbacks.
 * The text stays a string, because a half-typed amount such as "12." has no number of its own.
 * Each press works on the value of the latest render, so the owner must pass the new text back
 * before the next key.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { AfficheurSaisie } from '../ui/keypad/AfficheurSaisie';
import { NumericKeypadGrid } from '../ui/keypad/NumericKeypadGrid';
import {
  hasCents,
  RANGEES_ENTIER,
  TOUCHE_DECIMALE,
  TOUCHE_EFFACER,
  TOUCHE_RETOUR,
  type Touche,
} from '../ui/keypad/touches';
import { spacing } from '../ui/theme/spacing';

type Props = {
  value: string;
  /** Gets the text with one more digit, or with its decimal point. */
  onChangeValeur: (valeur: string) => void;
  onClear: () => void;
  onBackspace: () => void;
  placeholder?: string;
  /** Shows the text above the keys. */
  showInput?: boolean;
  rangees?: readonly (readonly Touche[])[];
};

/** Types a number into a text that its owner holds. */
export function NumericKeypad({
  value,
  onChangeValeur,
  onClear,
  onBackspace,
  placeholder,
  showInput = true,
  rangees = RANGEES_ENTIER,
}: Props) {
  const { t } = useTranslation();

  // Clearing and deleting are left to the owner; digits and the point are settled here. Typing .05
  // into an empty text gives "0.", "0.0", then "0.05". A second point is ignored.
  function press(touche: Touche): void {
    if (touche === TOUCHE_EFFACER) onClear();
    else if (touche === TOUCHE_RETOUR) onBackspace();
    else if (touche !== TOUCHE_DECIMALE) {
      // Once the cents are complete, further digits are dropped: 8 after "174.75" changes nothing.
      if (!hasCents(value)) onChangeValeur(`${value}${touche}`);
    } else if (!value.includes(TOUCHE_DECIMALE)) onChangeValeur(`${value || '0'}${TOUCHE_DECIMALE}`);
  }

  return (
    <View style={styles.keypad}>
      {showInput ? (
        <AfficheurSaisie
          texte={value || (placeholder ?? t('ticket.components.numericKeypad.defaultPlaceholder'))}
          attenue={!value}
        />
      ) : null}
      <NumericKeypadGrid rangees={rangees} onKeyPress={press} />
    </View>
  );
}

const styles = StyleSheet.create({ keypad: { gap: spacing.sm } });
