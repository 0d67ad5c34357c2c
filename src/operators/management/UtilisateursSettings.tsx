/*
 * An index page with two entries, one for the operators and one for their groups, laid out by
 * GroupIndexSettings. It does not navigate by itself: an entry is given the callback of the parent
 * as its press handler.
 */
import { useTranslation } from '../../i18n/useTranslation';
import type { Crumb } from '../../ui/settings/Breadcrumb';
import { GroupIndexSettings } from '../../ui/settings/GroupIndexSettings';

type Props = {
  /**
   * Both callbacks may be left out. The entry is still handed over, then with an undefined
   * onPress.
   */
  onNavigateToUsers?: () => void;
  onNavigateToGroups?: () => void;
  breadcrumb?: readonly Crumb[];
};

/** Leads to the operators and to their groups. */
export function UtilisateursSettings({ onNavigateToUsers, onNavigateToGroups, breadcrumb }: Props) {
  const { t } = useTranslation();
  return (
    <GroupIndexSettings
      title={t('settings.utilisateurs.title')}
      subtitle={t('settings.utilisateurs.subtitle')}
      breadcrumb={breadcrumb}
      showCatalogLock
      items={[
        {
          id: 'users',
          title: t('settings.utilisateurs.users.title'),
          description: t('settings.utilisateurs.users.description'),
          icon: 'people-outline',
          onPress: onNavigateToUsers,
        },
        {
          id: 'groups',
          title: t('settings.utilisateurs.groups.title'),
          description: t('settings.utilisateurs.groups.description'),
          icon: 'people-circle-outline',
          onPress: onNavigateToGroups,
        },
      ]}
    />
  );
}
