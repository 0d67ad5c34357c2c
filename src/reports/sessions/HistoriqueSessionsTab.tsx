import { useState } from 'react';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { EmptyState } from '../../ui/EmptyState';
import { SettingsList } from '../../ui/settings/SettingsList';
import { ReportCard } from '../kit/ReportCard';
import { ReportPage } from '../kit/ReportPage';
import { ReportScreenHeader } from '../kit/ReportScreenHeader';
import { SessionDialog } from './SessionDialog';
import { SessionRow } from './SessionRow';
import { sessionsFermees } from './sessionsFermees';

const DRAWN_AT_ONCE = 50;

/** Every closed cash session, with what was missing or too much in the drawer. */
export function HistoriqueSessionsTab() {
  const { t } = useTranslation();
  const sessions = useRemembered(sessionsFermees);
  const [selectedId, setSelectedId] = useState<string | null>(null);
  const [drawn, setDrawn] = useState(DRAWN_AT_ONCE);
  return (
    <ReportPage onEndReached={drawn < sessions.length ? () => setDrawn(drawn + DRAWN_AT_ONCE) : undefined}>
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
          {sessions.slice(0, drawn).map((id) => (
            <SessionRow key={id} id={id} onPress={setSelectedId} />
          ))}
        </SettingsList>
      )}
      {selectedId ? <SessionDialog id={selectedId} onClose={() => setSelectedId(null)} /> : null}
    </ReportPage>
  );
}
