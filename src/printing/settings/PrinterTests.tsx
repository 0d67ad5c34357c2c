/*
 * Draws two icon buttons for the row of a printer, one to test its connection and one to print a
 * page. It keeps no state: the caller runs the tests and reports a running one through isTested,
 * which turns both icons into hourglasses and disables both buttons, so neither test can be
 * started from this row during the other.
 */
import { StyleSheet, View } from 'react-native';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { IconButton } from '../../ui/IconButton';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  /** The printer's. */
  name: string;
  /** One test is running. */
  isTested: boolean;
  /**
   * Neither callback returns a promise; the end of a test shows here only when isTested turns
   * false.
   */
  onTestReach: () => void;
  onPrintPage: () => void;
};

/** The two ways to try a printer. */
export function PrinterTests({ name, isTested, onTestReach, onPrintPage }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={styles.buttons}>
      <IconButton
        icon={isTested ? 'hourglass-outline' : 'wifi-outline'}
        size={20}
        label={labelled(t('settings.imprimantes.accessibility.testConnectivity'), name)}
        disabled={isTested}
        onPress={onTestReach}
      />
      <IconButton
        icon={isTested ? 'hourglass-outline' : 'print-outline'}
        size={20}
        color={colors.success}
        label={labelled(t('settings.imprimantes.accessibility.printTest'), name)}
        disabled={isTested}
        onPress={onPrintPage}
      />
    </View>
  );
}

const styles = StyleSheet.create({ buttons: { flexDirection: 'row' } });
