/*
 * Lists the families with their tax profile and stations, and opens FamilleDialog for the one that
 * is pressed or for a new one. RecordListPage gets the records and calls back for the rows, the
 * empty state and the form. The search looks at the name alone.
 */
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { RecordListPage } from '../../ui/settings/RecordListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { taxLists } from '../tva/taxes';
import { FamilleDialog } from './FamilleDialog';
import { familleLists } from './familles';

/** The families of articles: each says which VAT its articles carry, and who prepares them. */
export function FamillesSettings() {
  const { t } = useTranslation();
  const familles = useRemembered(familleLists.familles);
  const stations = useRemembered(familleLists.stations);
  const profils = useRemembered(taxLists.profils);
  // Stations holds the active ones only, so one that is switched off gets the same unknown text as
  // one that no longer exists.
  const nameOf = (station: string) =>
    stations.find(({ id }) => id === station)?.libelle ?? t('settings.familles.card.centreInconnu');

  // For a new family the form callback gets no record and builds a blank one: a null id, which
  // makes saveFamille create it, and the first tax profile, or an empty string when there are
  // none.
  return (
    <RecordListPage
      title={t('settings.familles.title')}
      subtitle={t('settings.familles.subtitle')}
      records={familles}
      addLabel={t('common.add')}
      search={{ placeholder: t('settings.familles.search.placeholder'), texts: ({ libelle }) => [libelle] }}
      empty={(isSearched) => ({
        icon: 'folder-outline',
        title: t(isSearched ? 'settings.familles.empty.notFound' : 'settings.familles.empty.noFamilles'),
      })}
      row={(famille, edit) => (
        <SettingsListRow
          title={famille.libelle}
          subtitle={famille.profil ?? t('settings.familles.card.noProfilTaxe')}
          chips={famille.centresProduction.map(nameOf)}
          accessibilityLabel={labelled(t('settings.familles.accessibility.edit'), famille.libelle)}
          onPress={edit}
        />
      )}
      form={(famille, close) => (
        <FamilleDialog
          famille={
            famille ?? { id: null, libelle: '', profilTaxeId: profils[0]?.id ?? '', centresProduction: [] }
          }
          onClose={close}
        />
      )}
    />
  );
}
