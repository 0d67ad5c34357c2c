/*
 * Lists the option groups and opens their editor. The groups come from a remembered query, so the
 * list follows changes made in the editor or elsewhere. RecordListPage calls the row and the form
 * with a group, and the form gets null when a new one is to be made.
 */
import { type GroupeChoice, groupesOptions } from '../../catalogue/groupesOptions';
import { formatMontant } from '../../data/money/formatMontant';
import { useCatalogLock } from '../../data/useCatalogLock';
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { RecordListPage } from '../../ui/settings/RecordListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { GroupeOptionsModal } from './GroupeOptionsModal';

/** The choices that articles offer when they are sold: cooking, side dishes, sauces. */
export function GroupesOptionsScreen() {
  const { t } = useTranslation();
  // While the catalogue is locked, the rows can't be pressed.
  const isLocked = useCatalogLock();
  const groupes = useRemembered(groupesOptions);

  // A maximum of 0 means none, so min 1 with max 0 reads 'min 1, max illimité'. An inactive option
  // isn't in the count, so a group can show 0 here and still list one in its editor.
  function subtitleOf({ choixMin: min, choixMax: max, optionCount: count }: GroupeChoice): string {
    return t('settings.groupesOptions.rowSubtitle', {
      choix:
        max === 0
          ? t('settings.groupesOptions.choixUnlimited', { min })
          : t('settings.groupesOptions.choixRange', { min, max }),
      sousArticles: t('settings.groupesOptions.sousArticles', { count }),
    });
  }

  // A row shows a price only where the group forces one; a null prixForce then counts as 0.
  return (
    <RecordListPage
      title={t('settings.groupesOptions.title')}
      subtitle={t('settings.groupesOptions.subtitle')}
      records={groupes}
      addLabel={t('settings.groupesOptions.new')}
      empty={() => ({
        icon: 'options-outline',
        title: t('settings.groupesOptions.empty.title'),
        message: t('settings.groupesOptions.empty.message'),
      })}
      onRefresh={groupesOptions.forget}
      row={(groupe, edit) => (
        <SettingsListRow
          title={groupe.libelle}
          subtitle={subtitleOf(groupe)}
          value={
            groupe.forcerPrix ? formatMontant(groupe.prixForce ?? 0, { position: 'prefixe' }) : undefined
          }
          isInactive={!groupe.actif}
          inactiveLabel={t('common.inactive')}
          accessibilityLabel={labelled(t('settings.groupesOptions.editAction'), groupe.libelle)}
          isDisabled={isLocked}
          onPress={edit}
        />
      )}
      form={(groupe, close) => <GroupeOptionsModal editingGroupe={groupe} onClose={close} />}
    />
  );
}
