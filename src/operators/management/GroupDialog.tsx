/*
 * Edits one group, its name, description, colour and rights, in a form that touches nothing stored
 * until it is saved. Fields write into a local copy through change, as toggle does for a right;
 * save then checks the name, sets the copy against the group as opened and as listed now, and
 * passes the result to saveGroup. RecordDialog is given saving and deleting as functions, with the
 * texts for their outcome. A group without an id is new: it gets other titles and no deletion.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { overStored } from '../../data/overStored';
import type { Permission } from '../../data/records';
import { CheckTile } from '../../ui/CheckTile';
import { ColorPicker } from '../../ui/colors/ColorPicker';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import type { Teller } from '../../ui/Teller';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import { byCategory } from '../byCategory';
import { UserService } from '../UserService';
import { GROUP_COLORS } from './GROUP_COLORS';
import { getPermissionCategoryLabel } from './getPermissionCategoryLabel';
import type { GroupForm } from './groupForm';
import { operatorLists } from './operatorLists';
import { saveGroup } from './saveGroup';
import { sortCategories } from './sortCategories';

type Props = {
  /** The group as it was when it was opened. */
  groupe: GroupForm;
  permissions: readonly Pick<Permission, 'id' | 'nom' | 'description' | 'categorie'>[];
  teller: Teller;
  onClose: () => void;
};

export function GroupDialog({ groupe, permissions, teller, onClose }: Props) {
  const { colors } = useTheme();
  const { id } = groupe;
  // Takes the opened group as its start only: a later change of the prop doesn't reach the fields.
  // groupe itself stays untouched, as save needs both.
  const [form, setForm] = useState(groupe);
  // Merges into the newest state, so two changes made before the next render are both kept.
  const change = (changes: Partial<GroupForm>) => setForm((current) => ({ ...current, ...changes }));
  const categories = byCategory(permissions);
  // Two tiles a row below 600, three from 600 on.
  const isNarrow = useWindow().width < 600;

  // Here id is a right's, not the group's. A held one is filtered out, another is added at the
  // end, in a new array either way: toggling b in [a, b] gives [a], and toggling it again gives
  // [a, b].
  function toggle(id: string): void {
    const { permissionIds } = form;
    const isHeld = permissionIds.includes(id);
    change({ permissionIds: isHeld ? permissionIds.filter((held) => held !== id) : [...permissionIds, id] });
  }

  // A text means refused and is the reason, null means saved. A name of blanks alone is refused.
  // What saveGroup throws isn't caught here and goes on to the caller.
  function save(): string | null {
    if (!form.nom.trim()) return 'Veuillez saisir un nom pour le groupe';
    // Asked for when saving, not when opening, since the list may have changed meanwhile;
    // undefined when no listed group has this id.
    const stored = operatorLists.groupes().find((listed) => listed.id === id);
    saveGroup(overStored(form, groupe, stored));
    return null;
  }

  return (
    <RecordDialog
      title={id ? 'Modifier le groupe' : 'Nouveau groupe'}
      width={560}
      texts={{
        save: id ? 'Modifier' : 'Créer',
        cancel: 'Annuler',
        saved: 'Groupe sauvegardé avec succès',
        failed: 'Impossible de sauvegarder le groupe',
      }}
      deletion={
        id
          ? {
              label: 'Supprimer',
              question: {
                title: 'Supprimer le groupe',
                message: `Êtes-vous sûr de vouloir supprimer le groupe "${groupe.nom}" ?`,
                confirmText: 'Supprimer',
                cancelText: 'Annuler',
              },
              // Deletes by the id of the opened group. The question quotes the name it was opened
              // with, whatever has been typed since.
              run: () => UserService.deleteGroup(id),
              deleted: 'Groupe supprimé avec succès',
              failed: 'Impossible de supprimer le groupe',
            }
          : undefined
      }
      teller={teller}
      save={save}
      onClose={onClose}
    >
      <TextField
        label="Nom du groupe *"
        placeholder="Ex: Manager, Caissier..."
        value={form.nom}
        onChangeText={(nom) => change({ nom })}
      />
      <TextField
        label="Description"
        placeholder="Description du groupe..."
        multiline
        numberOfLines={3}
        value={form.description}
        onChangeText={(description) => change({ description })}
      />
      <ColorPicker
        label="Couleur"
        colors={GROUP_COLORS}
        value={form.couleur}
        onChange={(couleur) => change({ couleur })}
      />
      <Text style={styles.heading}>Permissions</Text>
      {sortCategories(Object.keys(categories)).map((categorie) => (
        <View
          key={categorie}
          role="group"
          aria-label={getPermissionCategoryLabel(categorie)}
          style={styles.category}
        >
          <Text variant="bodySmall" color={colors.textSecondary}>
            {getPermissionCategoryLabel(categorie)}
          </Text>
          <View style={styles.tiles}>
            {categories[categorie]?.map(({ id: code, nom, description }) => {
              // Falls back from name to description to id, past empty strings too. A description
              // that has become the title isn't shown a second time below it.
              const title = nom || description || code;
              return (
                <View key={code} style={[styles.place, { width: isNarrow ? '50%' : '33.33%' }]}>
                  <CheckTile
                    title={title}
                    description={description === title ? null : description}
                    isSelected={form.permissionIds.includes(code)}
                    onPress={() => toggle(code)}
                    style={styles.tile}
                  />
                </View>
              );
            })}
          </View>
        </View>
      ))}
    </RecordDialog>
  );
}

/**
 * The negative margin of tiles takes back the padding of the outermost places, so the tiles line
 * up with the text above them.
 */
const styles = StyleSheet.create({
  heading: { fontWeight: '600' },
  category: { gap: spacing.sm },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', margin: -spacing.xs },
  place: { padding: spacing.xs },
  tile: { flex: 1 },
});
