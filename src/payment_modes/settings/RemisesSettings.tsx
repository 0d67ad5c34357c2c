import { useState } from 'react';
import { formatMontant } from '../../data/money/formatMontant';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { matchesSearch } from '../../ui/settings/matchesSearch';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { type ListedRemise, paymentLists } from './paymentLists';
import { RemiseDialog } from './RemiseDialog';

const isPercentage = ({ type }: ListedRemise) => type === 'pourcentage';

/** The discounts that the cashier is offered. */
export function RemisesSettings() {
  const { t } = useTranslation();
  const { isLocked, guardWrite } = useCatalogGuard();
  const remises = useRemembered(paymentLists.remises);
  const [search, setSearch] = useState('');
  const [edited, setEdited] = useState<ListedRemise | 'new' | null>(null);
  return (
    <>
      <SettingsListPage
        header={
          <SettingsScreenHeader
            title={t('settings.remises.title')}
            subtitle={t('settings.remises.subtitle')}
            primaryAction={{
              label: t('settings.remises.addButton'),
              icon: 'add',
              onPress: () => guardWrite(() => setEdited('new')),
              disabled: isLocked,
            }}
            showCatalogLock
          />
        }
        search={search}
        onSearch={setSearch}
        searchPlaceholder={t('settings.remises.searchPlaceholder')}
        empty={{
          icon: 'pricetag-outline',
          title: t(`settings.remises.empty.${search.trim() ? 'notFound' : 'none'}`),
        }}
      >
        {remises
          .filter(({ libelle }) => matchesSearch(search, libelle))
          .map((remise) => (
            <SettingsListRow
              key={remise.id}
              title={remise.libelle}
              subtitle={t(
                `settings.remises.types.${isPercentage(remise) ? 'percentageShort' : 'fixedShort'}`,
              )}
              value={isPercentage(remise) ? `${remise.valeur}%` : formatMontant(remise.valeur)}
              isInactive={!remise.actif}
              inactiveLabel={t('settings.remises.status.inactive')}
              accessibilityLabel={`${t('settings.remises.dialog.editTitle')} : ${remise.libelle}`}
              onPress={() => guardWrite(() => setEdited(remise))}
            />
          ))}
      </SettingsListPage>
      {edited ? (
        <RemiseDialog
          remise={edited === 'new' ? null : edited}
          ordre={remises.length}
          onClose={() => setEdited(null)}
        />
      ) : null}
    </>
  );
}
