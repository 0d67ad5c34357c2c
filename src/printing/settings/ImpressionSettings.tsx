/*
 * Switches between the printers and the stations, and builds the header that both pages share.
 * Each page receives headerWith and calls it with the label and the action of its own add button,
 * so the header and its tabs stay the same while the button changes.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import type { SubPageProps } from '../../ui/settings/SubPageProps';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { Tabs } from '../../ui/Tabs';
import { CentresProductionSettings } from './CentresProductionSettings';
import { ImprimantesSettings } from './ImprimantesSettings';
import type { TabPageProps } from './TabPageProps';

type Tab = 'imprimantes' | 'centres';

/** The printers, and what the kitchen and the other stations print on them. */
export function ImpressionSettings({ onNavigateBack, breadcrumb }: SubPageProps) {
  const { t } = useTranslation();
  const { isLocked, guardWrite } = useCatalogGuard();
  const [tab, setTab] = useState<Tab>('imprimantes');

  // The add action is wrapped in guardWrite here, so a page can pass its action as it is. The
  // button is also disabled while the catalog is locked.
  const headerWith: TabPageProps['headerWith'] = (label, add) => (
    <SettingsScreenHeader
      title={t('settings.impression.title')}
      subtitle={t('settings.impression.subtitle')}
      breadcrumb={breadcrumb}
      showBackButton
      onBack={onNavigateBack}
      showCatalogLock
      primaryAction={{ label, icon: 'add', onPress: () => guardWrite(add), disabled: isLocked }}
      footer={
        <Tabs
          value={tab}
          onChange={setTab}
          tabs={[
            {
              value: 'imprimantes',
              label: t('settings.impression.tabs.printers'),
              icon: 'print-outline',
              selectedIcon: 'print',
            },
            {
              value: 'centres',
              label: t('settings.impression.tabs.productionCenters'),
              icon: 'receipt-outline',
              selectedIcon: 'receipt',
            },
          ]}
          style={styles.tabs}
        />
      }
    />
  );
  // One page is mounted at a time. Changing tabs drops the state of the other, such as an open
  // dialog, and coming back to the printers starts their connection check anew.
  return tab === 'imprimantes' ? (
    <ImprimantesSettings headerWith={headerWith} />
  ) : (
    <CentresProductionSettings headerWith={headerWith} />
  );
}

const styles = StyleSheet.create({ tabs: { alignSelf: 'flex-start', width: '100%', maxWidth: 460 } });
