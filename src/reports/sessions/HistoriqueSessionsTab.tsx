import { useState } from 'react';
import { formatDateTime } from '../../data/dates/dateTexts';
import { formatMontant } from '../../data/money/formatMontant';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { EmptyState } from '../../ui/EmptyState';
import { Icon } from '../../ui/Icon';
import { SettingsList } from '../../ui/settings/SettingsList';
import { useTheme } from '../../ui/theme/useTheme';
import { ReportCard } from '../kit/ReportCard';
import { ReportPage } from '../kit/ReportPage';
import { ReportScreenHeader } from '../kit/ReportScreenHeader';
import { SessionDialog } from './SessionDialog';
import { sessionsFermees } from './sessionsFermees';

/** Every closed cash session, with what was missing or too much in the drawer. */
export function HistoriqueSessionsTab() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const sessions = useRemembered(sessionsFermees);
  const [selectedId, setSelectedId] = useState<string | null>(null);
  const selected = sessions.find(({ id }) => id === selectedId);
  return (
    <ReportPage>
      <ReportScreenHeader
        title={t('reports.menu.cashSessions')}
        subtitle={t('reports.menu.cashSessionsDescription')}
      />
      {sessions.length === 0 ? (
        <ReportCard>
          <EmptyState icon="file-tray-outline" title={t('cashSession.historique.vide')} />
        </ReportCard>
      ) : (
        <SettingsList>
          {sessions.map(({ id, dateFermeture, caissierFermeture, fonds }) => {
            const comptes = fonds.filter(({ controle }) => controle);
            const isOff = comptes.some(({ ecart }) => ecart);
            return (
              <SettingsList.Row
                key={id}
                leading={
                  <Icon name="wallet-outline" size={20} color={isOff ? colors.error : colors.textSecondary} />
                }
                title={formatDateTime(dateFermeture)}
                subtitle={caissierFermeture || t('cashSession.gestion.caissierInconnu')}
                chips={comptes.map(({ ecart, codeDevise }) => formatMontant(ecart, { codeDevise }))}
                badge={isOff ? t('cashSession.historique.badgeEcart') : undefined}
                accessibilityLabel={t('cashSession.historique.voirDetail')}
                onPress={() => setSelectedId(id)}
              />
            );
          })}
        </SettingsList>
      )}
      {selected ? <SessionDialog session={selected} onClose={() => setSelectedId(null)} /> : null}
    </ReportPage>
  );
}
