import { useState } from 'react';
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { CentreDialog } from './CentreDialog';
import { centres, type ListedCentre } from './centres';
import { imprimanteLists } from './imprimantes';
import type { TabPageProps } from './TabPageProps';

/** Who prepares what is sold: the kitchen, the bar and others, each with its printer. */
export function CentresProductionSettings({ headerWith }: TabPageProps) {
  const { t } = useTranslation();
  const { guardWrite } = useCatalogGuard();
  const listed = useRemembered(centres);
  const imprimantes = useRemembered(imprimanteLists.actives);
  const [edited, setEdited] = useState<ListedCentre | 'new' | null>(null);
  return (
    <>
      <SettingsListPage
        header={headerWith(t('settings.centresProduction.addButton'), () => setEdited('new'))}
        empty={{ icon: 'restaurant-outline', title: t('settings.centresProduction.empty') }}
      >
        {listed.map((centre) => (
          <SettingsListRow
            key={centre.id}
            title={centre.libelle}
            subtitle={
              imprimantes.find(({ id }) => id === centre.imprimanteId)?.libelle ??
              t('settings.centresProduction.errors.printerNotFound')
            }
            value={t('settings.centresProduction.card.ticketCount', { count: centre.nombreTickets })}
            accessibilityLabel={labelled(t('settings.centresProduction.accessibility.edit'), centre.libelle)}
            onPress={() => guardWrite(() => setEdited(centre))}
          />
        ))}
      </SettingsListPage>
      {edited ? (
        <CentreDialog centre={edited === 'new' ? null : edited} onClose={() => setEdited(null)} />
      ) : null}
    </>
  );
}
