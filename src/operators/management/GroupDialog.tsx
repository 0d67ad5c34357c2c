import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { errorText } from '../../data/errorText';
import type { Permission } from '../../data/records';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { ColorPicker } from '../../ui/colors/ColorPicker';
import { Text } from '../../ui/Text';
import { TextField } from '../../ui/TextField';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { Messages } from '../../ui/useMessageDialog';
import { useWindow } from '../../ui/useWindow';
import { byCategory } from '../byCategory';
import { GROUP_COLORS } from './GROUP_COLORS';
import { getPermissionCategoryLabel } from './getPermissionCategoryLabel';
import type { GroupForm } from './groupForm';
import { ManagementDialog } from './ManagementDialog';
import { mayStillManage } from './mayStillManage';
import { PermissionTile } from './PermissionTile';
import { saveGroup } from './saveGroup';
import { sortCategories } from './sortCategories';

type Props = {
  /** The group as it was when it was opened. */
  groupe: GroupForm;
  permissions: readonly Pick<Permission, 'id' | 'nom' | 'description' | 'categorie'>[];
  messages: Messages;
  onDelete: () => void;
  onClose: () => void;
};

export function GroupDialog({ groupe, permissions, messages, onDelete, onClose }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const [form, setForm] = useState(groupe);
  const change = (changes: Partial<GroupForm>) => setForm((current) => ({ ...current, ...changes }));
  const categories = byCategory(permissions);
  const isNarrow = useWindow().width < 600;

  function toggle(id: string): void {
    const { permissionIds } = form;
    const isHeld = permissionIds.includes(id);
    change({ permissionIds: isHeld ? permissionIds.filter((held) => held !== id) : [...permissionIds, id] });
  }

  function save(): void {
    if (!mayStillManage(messages)) return;
    if (!form.nom.trim()) {
      messages.showError('Veuillez saisir un nom pour le groupe', 'Erreur');
      return;
    }
    try {
      saveGroup(form);
      messages.showSuccess('Groupe sauvegardé avec succès', 'Succès');
      onClose();
    } catch (error) {
      console.error('Erreur lors de la sauvegarde:', error);
      messages.showError(errorText(error, 'Impossible de sauvegarder le groupe'), 'Erreur');
    }
  }

  return (
    <ManagementDialog
      title={groupe.id ? 'Modifier le groupe' : 'Nouveau groupe'}
      onClose={onClose}
      actions={
        <>
          {groupe.id ? (
            <Button
              variant="danger"
              icon="trash-outline"
              aria-label={t('common.delete')}
              onPress={onDelete}
              style={styles.delete}
            />
          ) : null}
          <Button variant="surface" title="Annuler" onPress={onClose} />
          <Button title={groupe.id ? 'Modifier' : 'Créer'} onPress={save} />
        </>
      }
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
            {categories[categorie]?.map((permission) => (
              <View key={permission.id} style={[styles.place, { width: isNarrow ? '50%' : '33.33%' }]}>
                <PermissionTile
                  permission={permission}
                  isSelected={form.permissionIds.includes(permission.id)}
                  onPress={() => toggle(permission.id)}
                />
              </View>
            ))}
          </View>
        </View>
      ))}
    </ManagementDialog>
  );
}

const styles = StyleSheet.create({
  delete: { marginRight: 'auto' },
  heading: { fontWeight: '600' },
  category: { gap: spacing.sm },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', margin: -spacing.xs },
  place: { padding: spacing.xs },
});
