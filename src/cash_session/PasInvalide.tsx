import { StyleSheet } from 'react-native';
import { formatMontant } from '../data/money/formatMontant';
import { pasPourDevise, respectePasDevise } from '../data/money/roundToStep';
import { useTranslation } from '../i18n/useTranslation';
import { Text } from '../ui/Text';
import { useTheme } from '../ui/theme/useTheme';

/** Says so when no notes and coins make this amount. Its line is always there: the keys below mustn't move. */
export function PasInvalide({ montant, codeDevise }: { montant: number; codeDevise: string }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <Text role="alert" variant="hint" color={colors.error} style={styles.line}>
      {respectePasDevise(montant, codeDevise)
        ? null
        : t('cashSession.saisieMontant.pasInvalide', {
            code: codeDevise,
            pas: formatMontant(pasPourDevise(codeDevise), { codeDevise }),
          })}
    </Text>
  );
}

const styles = StyleSheet.create({ line: { minHeight: 20, textAlign: 'center' } });
