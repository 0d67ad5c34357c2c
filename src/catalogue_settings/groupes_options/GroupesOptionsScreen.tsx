import { useState } from 'react';
import { type GroupeChoice, groupesOptions } from '../../catalogue/groupesOptions';
import { formatMontant } from '../../data/money/formatMontant';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { GroupeOptionsModal } from './GroupeOptionsModal';

/** The choices that articles offer when they are sold: cooking, side dishes, sauces. */
export function GroupesOptionsScreen() {
  const { t } = useTranslation();
  const { isLocked, guardWrite } = useCatalogGuard();
  const groupes = useRemembered(groupesOptions);
  const [edited, setEdited] = useState<{ readonly groupe: GroupeChoice | null } | null>(null);
  const open = (groupe: GroupeChoice | null) => guardWrite(() => setEdited({ groupe }));

  function subtitleOf({ choixMin: min, choixMax: max, optionCount: count }: GroupeChoice): string {
    return t('settings.groupesOptions.rowSubtitle', {
      choix:
        max === 0
          ? t('settings.groupesOptions.choixUnlimited', { min })
          : t('settings.groupesOptions.choixRange', { min, max }),
      sousArticles: t('settings.groupesOptions.sousArticles', { count }),
    });
  }

  return (
    <>
      <SettingsListPage
        header={
          <SettingsScreenHeader
            title={t('settings.groupesOptions.title')}
            subtitle={t('settings.groupesOptions.subtitle')}
            primaryAction={{
              label: t('settings.groupesOptions.new'),
              icon: 'add',
              onPress: () => open(null),
              disabled: isLocked,
            }}
            showCatalogLock
          />
        }
        empty={{
          icon: 'options-outline',
          title: t('settings.groupesOptions.empty.title'),
          message: t('settings.groupesOptions.empty.message'),
        }}
        onRefresh={groupesOptions.forget}
      >
        {groupes.map((groupe) => (
          <SettingsListRow
            key={groupe.id}
            title={groupe.libelle}
            subtitle={subtitleOf(groupe)}
            value={
              groupe.forcerPrix ? formatMontant(groupe.prixForce ?? 0, { position: 'prefixe' }) : undefined
            }
            isInactive={!groupe.actif}
            inactiveLabel={t('common.inactive')}
            accessibilityLabel={`${t('settings.groupesOptions.editAction')} : ${groupe.libelle}`}
            isDisabled={isLocked}
            onPress={() => open(groupe)}
          />
        ))}
      </SettingsListPage>
      {edited ? <GroupeOptionsModal editingGroupe={edited.groupe} onClose={() => setEdited(null)} /> : null}
    </>
  );
}
