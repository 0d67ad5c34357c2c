/*
 * Lists the tax profiles and opens the same dialog for a new one or for the one pressed. The rows
 * come from the remembered profile list, and the dialog writes through its own service call, so
 * this page holds no state of its own. The length of the list also decides the place that the
 * dialog gives the profile.
 */
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { RecordListPage } from '../../ui/settings/RecordListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import type { SubPageProps } from '../../ui/settings/SubPageProps';
import { ProfilTaxeDialog } from './ProfilTaxeDialog';
import { taxLists } from './taxes';

/** The tax profiles: a family's profile chooses the rate, by the way in which its articles are consumed. */
export function ProfilsTaxeSettings({ onNavigateBack, breadcrumb }: SubPageProps) {
  const { t } = useTranslation();
  // Inactive profiles are in this list as well, so they can be opened and switched on again. They
  // count for the place too: with five profiles, the dialog gets 6.
  const profils = useRemembered(taxLists.profils);
  return (
    <RecordListPage
      title={t('settings.profilsTaxe.title')}
      breadcrumb={breadcrumb}
      onBack={onNavigateBack}
      records={profils}
      addLabel={t('settings.profilsTaxe.newProfilButton')}
      empty={() => ({ icon: 'layers-outline', title: t('settings.profilsTaxe.empty') })}
      row={(profil, edit) => (
        <SettingsListRow
          title={profil.nom}
          subtitle={profil.description}
          badge={t(`settings.profilsTaxe.status.${profil.actif ? 'active' : 'inactive'}`)}
          isInactive={!profil.actif}
          accessibilityLabel={labelled(t('settings.profilsTaxe.accessibility.editProfil'), profil.nom)}
          onPress={edit}
        />
      )}
      form={(profil, close) => (
        <ProfilTaxeDialog profil={profil} ordre={profils.length + 1} onClose={close} />
      )}
    />
  );
}
