/*
 * Lists the stations, each with its printer and its number of tickets, and opens a dialog to add
 * or edit one. Both lists come from remembered sources, while the page itself holds only which
 * station is being edited. The header is made by the caller from a label and an action.
 */
import { useState } from 'react';
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { imprimanteLists } from './imprimantes';
import { StationDialog } from './StationDialog';
import { type ListedStation, stations } from './stations';
import type { TabPageProps } from './TabPageProps';

/** Who prepares what is sold: the kitchen, the bar and others, each with its printer. */
export function CentresProductionSettings({ headerWith }: TabPageProps) {
  const { t } = useTranslation();
  const { guardWrite } = useCatalogGuard();
  const listed = useRemembered(stations);
  // Active printers only. A station whose printer is not among them gets the text for a printer
  // that was not found, even if that printer still exists.
  const imprimantes = useRemembered(imprimanteLists.actives);
  // Null keeps the dialog closed, 'new' opens it empty, and a station opens it for editing. Rows
  // guard the write themselves; the add action is passed plain because ImpressionSettings wraps it
  // in guardWrite.
  const [edited, setEdited] = useState<ListedStation | 'new' | null>(null);
  return (
    <>
      <SettingsListPage
        header={headerWith(t('settings.centresProduction.addButton'), () => setEdited('new'))}
        empty={{ icon: 'restaurant-outline', title: t('settings.centresProduction.empty') }}
      >
        {listed.map((station) => (
          <SettingsListRow
            key={station.id}
            title={station.libelle}
            subtitle={
              imprimantes.find(({ id }) => id === station.imprimanteId)?.libelle ??
              t('settings.centresProduction.errors.printerNotFound')
            }
            value={t('settings.centresProduction.card.ticketCount', { count: station.nombreTickets })}
            accessibilityLabel={labelled(t('settings.centresProduction.accessibility.edit'), station.libelle)}
            onPress={() => guardWrite(() => setEdited(station))}
          />
        ))}
      </SettingsListPage>
      {edited ? (
        <StationDialog station={edited === 'new' ? null : edited} onClose={() => setEdited(null)} />
      ) : null}
    </>
  );
}
