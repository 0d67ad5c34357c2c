/*
 * Lists the tax rates with a search, and opens one dialog for adding and editing. The rows are
 * copies from the remembered tax list, which the dialog's writes bring up to date. An empty list
 * has two texts, depending on whether a search has hidden the rates or there are none.
 */
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { RecordListPage } from '../../ui/settings/RecordListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import type { SubPageProps } from '../../ui/settings/SubPageProps';
import { TaxeDialog } from './TaxeDialog';
import { taxLists } from './taxes';

/** The rates of VAT. */
export function TaxesSettings({ onNavigateBack, breadcrumb }: SubPageProps) {
  const { t } = useTranslation();
  // Holds inactive taxes too, which are shown as such. Its full length, not the number of rows
  // found, gives a new tax its place: after four taxes comes 5.
  const taxes = useRemembered(taxLists.taxes);
  return (
    <RecordListPage
      title={t('settings.taxesSettings.title')}
      subtitle={t('settings.taxesSettings.subtitle')}
      breadcrumb={breadcrumb}
      onBack={onNavigateBack}
      records={taxes}
      addLabel={t('settings.taxesSettings.newButton')}
      search={{
        placeholder: t('settings.taxesSettings.search.placeholder'),
        // The rate itself isn't searched, so "2.6" finds a tax only if its label or description
        // contains it. The description can be used as it is, since the list turns a missing one
        // into an empty text.
        texts: ({ libelle, description }) => [libelle, description],
      }}
      empty={(isSearched) => ({
        icon: 'calculator-outline',
        title: t(`settings.taxesSettings.empty.${isSearched ? 'withSearch' : 'noSearch'}`),
      })}
      row={(taxe, edit) => (
        <SettingsListRow
          title={taxe.libelle}
          subtitle={taxe.description}
          value={`${taxe.taux}%`}
          isInactive={!taxe.actif}
          inactiveLabel={t('settings.taxesSettings.fields.inactive')}
          accessibilityLabel={labelled(t('settings.taxesSettings.dialog.editTitle'), taxe.libelle)}
          onPress={edit}
        />
      )}
      form={(taxe, close) => <TaxeDialog taxe={taxe} ordre={taxes.length + 1} onClose={close} />}
    />
  );
}
