import { useState } from 'react';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { matchesSearch } from '../../ui/settings/matchesSearch';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { FamilleDialog } from './FamilleDialog';
import { type FamilleForm, familleLists } from './familles';

/** The families of articles: each says which VAT its articles carry, and who prepares them. */
export function FamillesSettings() {
  const { t } = useTranslation();
  const { isLocked, guardWrite } = useCatalogGuard();
  const familles = useRemembered(familleLists.familles);
  const centres = useRemembered(familleLists.centres);
  const profils = useRemembered(familleLists.profils);
  const [search, setSearch] = useState('');
  const [edited, setEdited] = useState<FamilleForm | null>(null);
  const nameOf = (centre: string) =>
    centres.find(({ id }) => id === centre)?.libelle ?? t('settings.familles.card.centreInconnu');

  const add = () =>
    setEdited({ id: null, libelle: '', profilTaxeId: profils[0]?.id ?? '', centresProduction: [] });

  return (
    <>
      <SettingsListPage
        header={
          <SettingsScreenHeader
            title={t('settings.familles.title')}
            subtitle={t('settings.familles.subtitle')}
            primaryAction={{
              label: t('common.add'),
              icon: 'add',
              onPress: () => guardWrite(add),
              disabled: isLocked,
            }}
            showCatalogLock
          />
        }
        search={search}
        onSearch={setSearch}
        searchPlaceholder={t('settings.familles.search.placeholder')}
        empty={{
          icon: 'folder-outline',
          title: t(search.trim() ? 'settings.familles.empty.notFound' : 'settings.familles.empty.noFamilles'),
        }}
      >
        {familles
          .filter(({ libelle }) => matchesSearch(search, libelle))
          .map(({ profil, ...famille }) => (
            <SettingsListRow
              key={famille.id}
              title={famille.libelle}
              subtitle={profil ?? t('settings.familles.card.noProfilTaxe')}
              chips={famille.centresProduction.map(nameOf)}
              accessibilityLabel={`${t('settings.familles.accessibility.edit')} : ${famille.libelle}`}
              onPress={() => guardWrite(() => setEdited(famille))}
            />
          ))}
      </SettingsListPage>
      {edited ? <FamilleDialog famille={edited} onClose={() => setEdited(null)} /> : null}
    </>
  );
}
