import { useState } from 'react';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { matchesSearch } from '../../ui/settings/matchesSearch';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import type { SubPageProps } from '../../ui/settings/SubPageProps';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { TaxeDialog } from './TaxeDialog';
import { type ListedTaxe, taxLists } from './taxes';

/** The rates of VAT. */
export function TaxesSettings({ onNavigateBack, breadcrumb }: SubPageProps) {
  const { t } = useTranslation();
  const { isLocked, guardWrite } = useCatalogGuard();
  const taxes = useRemembered(taxLists.taxes);
  const [search, setSearch] = useState('');
  const [edited, setEdited] = useState<ListedTaxe | 'new' | null>(null);
  return (
    <>
      <SettingsListPage
        header={
          <SettingsScreenHeader
            title={t('settings.taxesSettings.title')}
            subtitle={t('settings.taxesSettings.subtitle')}
            breadcrumb={breadcrumb}
            showBackButton
            onBack={onNavigateBack}
            primaryAction={{
              label: t('settings.taxesSettings.newButton'),
              icon: 'add',
              onPress: () => guardWrite(() => setEdited('new')),
              disabled: isLocked,
            }}
            showCatalogLock
          />
        }
        search={search}
        onSearch={setSearch}
        searchPlaceholder={t('settings.taxesSettings.search.placeholder')}
        empty={{
          icon: 'calculator-outline',
          title: t(`settings.taxesSettings.empty.${search.trim() ? 'withSearch' : 'noSearch'}`),
        }}
      >
        {taxes
          .filter(({ libelle, description }) => matchesSearch(search, libelle, description))
          .map((taxe) => (
            <SettingsListRow
              key={taxe.id}
              title={taxe.libelle}
              subtitle={taxe.description}
              value={`${taxe.taux}%`}
              isInactive={!taxe.actif}
              inactiveLabel={t('settings.taxesSettings.fields.inactive')}
              accessibilityLabel={`${t('settings.taxesSettings.dialog.editTitle')} : ${taxe.libelle}`}
              onPress={() => guardWrite(() => setEdited(taxe))}
            />
          ))}
      </SettingsListPage>
      {edited ? (
        <TaxeDialog
          taxe={edited === 'new' ? null : edited}
          ordre={taxes.length + 1}
          onClose={() => setEdited(null)}
        />
      ) : null}
    </>
  );
}
