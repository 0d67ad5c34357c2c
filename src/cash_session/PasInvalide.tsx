import { formatMontant } from '../data/money/formatMontant';
import { pasPourDevise, respectePasDevise } from '../data/money/roundToStep';
import { useTranslation } from '../i18n/useTranslation';
import { Text } from '../ui/Text';
import { useTheme } from '../ui/theme/useTheme';

/** Says so when no notes and coins make this amount. */
export function PasInvalide({ montant, codeDevise }: { montant: number; codeDevise: string }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  if (respectePasDevise(montant, codeDevise)) return null;
  return (
    <Text role="alert" variant="hint" color={colors.error}>
      {t('cashSession.saisieMontant.pasInvalide', {
        code: codeDevise,
        pas: formatMontant(pasPourDevise(codeDevise), { codeDevise }),
      })}
    </Text>
  );
}
