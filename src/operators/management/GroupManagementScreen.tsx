/*
 * Lists the groups that match the search and opens one of them, or a blank one, in GroupDialog. A
 * press goes through guardWrite before it sets edited, and a filled edited is what brings the
 * dialog up; closing sets it back to null. The dialog does the saving and deleting and reports
 * through teller to the message dialog, which is held here beside it and not inside it, so a
 * message can outlast the dialog it came from.
 */
import { useState } from 'react';
import { useRemembered } from '../../data/useRemembered';
import { labelled } from '../../i18n/labelled';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { matchesSearch } from '../../ui/settings/matchesSearch';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsListRow } from '../../ui/settings/SettingsListRow';
import type { SubPageProps } from '../../ui/settings/SubPageProps';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { ColorDot } from './ColorDot';
import { GroupDialog } from './GroupDialog';
import { type GroupForm, groupForm } from './groupForm';
import { ManagementHeader } from './ManagementHeader';
import { operatorLists } from './operatorLists';

/**
 * The groups and what each may do. The page is in French whatever the register speaks, as are the names of the
 * rights in its database.
 */
export function GroupManagementScreen(subPage: SubPageProps) {
  const { t } = useTranslation();
  // isLocked disables the add button and the rows; guardWrite stands before the same two actions
  // at the moment of the press.
  const { isLocked, guardWrite } = useCatalogGuard();
  const messages = useMessageDialog();
  // Refreshing the page forgets this list; the permissions below aren't forgotten with it.
  const groupes = useRemembered(operatorLists.groupes);
  const permissions = useRemembered(operatorLists.permissions);
  // Matched against name and description. It also picks the text of an empty page: nothing found,
  // or no groups at all.
  const [search, setSearch] = useState('');
  // Holds the group as it was when its row was pressed, which stays GroupDialog's starting point
  // even if the list is read again meanwhile. Null unmounts the dialog, so the next opening begins
  // with a new form.
  const [edited, setEdited] = useState<GroupForm | null>(null);

  // Adds the French titles, so the dialog hands over a text alone.
  const teller = {
    showError: (text: string) => messages.showError(text, 'Erreur'),
    showSuccess: (text: string) => messages.showSuccess(text, 'Succès'),
  };
  return (
    <>
      <SettingsListPage
        header={<ManagementHeader {...subPage} title="Gestion des groupes" subtitle="Permissions par rôle" />}
        search={search}
        onSearch={setSearch}
        searchPlaceholder="Rechercher un groupe..."
        actions={
          <Button
            icon="add"
            title="Ajouter"
            disabled={isLocked}
            onPress={() => guardWrite(() => setEdited(groupForm(null)))}
          />
        }
        empty={{ icon: 'people-outline', title: search ? 'Aucun groupe trouvé' : 'Aucun groupe' }}
        onRefresh={operatorLists.groupes.forget}
      >
        {groupes
          .filter(({ nom, description }) => matchesSearch(search, nom, description))
          .map((groupe) => (
            <SettingsListRow
              key={groupe.id}
              title={groupe.nom}
              subtitle={`${t('users.groupRow.permissionCount', { count: groupe.permissionIds.length })} · ${t('users.groupRow.userCount', { count: groupe.userCount })}`}
              leading={<ColorDot size={14} color={groupe.couleur} />}
              accessibilityLabel={labelled(t('users.groupRow.editAccessibility'), groupe.nom)}
              isDisabled={isLocked}
              onPress={() => guardWrite(() => setEdited(groupe))}
            />
          ))}
      </SettingsListPage>
      {edited ? (
        <GroupDialog
          groupe={edited}
          permissions={permissions}
          teller={teller}
          onClose={() => setEdited(null)}
        />
      ) : null}
      {messages.messageDialog}
    </>
  );
}
