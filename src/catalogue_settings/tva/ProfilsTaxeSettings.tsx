import { useState } from 'react';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import type { SubPageProps } from '../../ui/settings/SubPageProps';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { ProfilTaxeDialog } from './ProfilTaxeDialog';
import { type ListedProfil, taxLists } from './taxes';

/** The tax profiles: a family's profile chooses the rate, by the way in which its articles are consumed. */
export function ProfilsTaxeSettings({ onNavigateBack, breadcrumb }: SubPageProps) {
  const { t } = useTranslation();
  const { isLocked, guardWrite } = useCatalogGuard();
  const profils = useRemembered(taxLists.profils);
  const [edited, setEdited] = useState<ListedProfil | 'new' | null>(null);
  return (
    <>
      <SettingsListPage
        header={
          <SettingsScreenHeader
            title={t('settings.profilsTaxe.title')}
            breadcrumb={breadcrumb}
            showBackButton
            onBack={onNavigateBack}
            primaryAction={{
              label: t('settings.profilsTaxe.newProfilButton'),
              icon: 'add',
              onPress: () => guardWrite(() => setEdited('new')),
              disabled: isLocked,
            }}
            showCatalogLock
          />
        }
        empty={{ icon: 'layers-outline', title: t('settings.profilsTaxe.empty') }}
      >
        {profils.map((profil) => (
          <SettingsListRow
            key={profil.id}
            title={profil.nom}
            subtitle={profil.description}
            badge={t(`settings.profilsTaxe.status.${profil.actif ? 'active' : 'inactive'}`)}
            isInactive={!profil.actif}
            accessibilityLabel={`${t('settings.profilsTaxe.accessibility.editProfil')} : ${profil.nom}`}
            onPress={() => guardWrite(() => setEdited(profil))}
          />
        ))}
      </SettingsListPage>
      {edited ? (
        <ProfilTaxeDialog
          profil={edited === 'new' ? null : edited}
          ordre={profils.length + 1}
          onClose={() => setEdited(null)}
        />
      ) : null}
    </>
  );
}
