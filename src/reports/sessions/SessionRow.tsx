/*
 * Draws one closed session as a pressable row with a chip for the difference of each counted
 * currency. It reads the session by its id, so the list has only ids to pass.
 */
import { memo } from 'react';
import { formatDateTime } from '../../data/dates/dateTexts';
import { formatMontant } from '../../data/money/formatMontant';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { SettingsList } from '../../ui/settings/SettingsList';
import { useTheme } from '../../ui/theme/useTheme';
import { useSessionFermee } from './useSessionFermee';

type Props = {
  id: string;
  /** Must stay the same function. */
  onPress: (id: string) => void;
};

/** A closed cash session, with what was missing or too much in its drawer. */
export const SessionRow = memo(function SessionRow({ id, onPress }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const session = useSessionFermee(id);
  // Without a readable session there is nothing to draw, and the row is left out.
  if (!session) return null;
  const comptes = session.fonds.filter(({ controle }) => controle);
  // One counted currency with a difference other than 0 is enough for the badge and the red icon:
  // differences of 0 and -5 mark the row, 0 and null don't.
  const isOff = comptes.some(({ ecart }) => ecart);
  return (
    <SettingsList.Row
      leading={<Icon name="wallet-outline" size={20} color={isOff ? colors.error : colors.textSecondary} />}
      title={formatDateTime(session.dateFermeture)}
      subtitle={session.caissierFermeture || t('cashSession.gestion.caissierInconnu')}
      chips={comptes.map(({ ecart, codeDevise }) => formatMontant(ecart, { codeDevise }))}
      badge={isOff ? t('cashSession.historique.badgeEcart') : undefined}
      accessibilityLabel={t('cashSession.historique.voirDetail')}
      onPress={() => onPress(id)}
    />
  );
});
