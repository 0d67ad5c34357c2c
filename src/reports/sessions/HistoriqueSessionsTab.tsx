/*
 * Lists the closed cash sessions, the one closed last on top, and opens one in a dialog when it is
 * pressed. The list itself holds nothing but ids: each row and the dialog read their own session
 * through `useSessionFermee`. Rows are drawn in portions, and reaching the end of the page adds
 * the next one.
 */
import { memo, useState } from 'react';
import { answerOr } from '../../data/answerOr';
import { formatDateTime } from '../../data/dates/dateTexts';
import { formatMontant } from '../../data/money/formatMontant';
import { remembered } from '../../data/remembered';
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
import { useSessionFermee } from './useSessionFermee';

/**
 * Both the first portion and the step by which the list grows.
 */
const DRAWN_AT_ONCE = 50;

/** Every closed cash session, with what was missing or too much in the drawer. */
export function HistoriqueSessionsTab() {
  const { t } = useTranslation();
  const sessions = useRemembered(sessionsFermees);
  // The id is kept, not the session, so the dialog reads its own data; null means that no dialog
  // is mounted.
  const [selectedId, setSelectedId] = useState<string | null>(null);
  // With 120 sessions this goes 50, 100, 150. At 150 `onEndReached` becomes undefined, so the
  // growing stops; `slice` doesn't mind an end beyond the last id.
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

type Props = {
  id: string;
  /** Must stay the same function. */
  onPress: (id: string) => void;
};

/** A closed cash session, with what was missing or too much in its drawer. */
const SessionRow = memo(function SessionRow({ id, onPress }: Props) {
  // `memo` compares the props one by one. The tab passes `setSelectedId`, which React keeps the
  // same, so drawing 50 more rows or opening the dialog leaves the rows already there alone.
  const { t } = useTranslation();
  const { colors } = useTheme();
  const session = useSessionFermee(id);
  // A session that can't be read leaves no row, though its id still counts in the length of the
  // list.
  if (!session) return null;
  // Only funds with `controle` set get a chip; the others have no difference to show.
  const comptes = session.fonds.filter(({ controle }) => controle);
  // Null and 0 both count as no difference, a surplus as much as a shortage does count. Each
  // currency is judged by itself: +5 in one and -5 in another don't cancel out, and the row turns
  // red.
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

/** The ids of the closed cash sessions, the last one first. */
const sessionsFermees = remembered(['SessionCaisse'], (realm) =>
  answerOr([], 'Sessions de caisse illisibles:', () =>
    realm
      .all('SessionCaisse')
      .where({ statut: 'fermee' })
      .sortBy('dateFermeture', 'descending')
      .toArray()
      .map(({ id }) => id),
  ),
);
