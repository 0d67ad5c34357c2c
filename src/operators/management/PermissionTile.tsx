/*
 * Draws one permission as a checkbox tile. It keeps no selection of its own: a press only calls
 * onPress, and the tile looks different once the parent passes another isSelected.
 */
import { StyleSheet } from 'react-native';
import type { Permission } from '../../data/records';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { corners } from '../../ui/theme/corners';
import { selectedLook } from '../../ui/theme/selectedLook';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  permission: Pick<Permission, 'id' | 'nom' | 'description'>;
  isSelected: boolean;
  onPress: () => void;
};

/** Something that a group may do or not. */
export function PermissionTile({ permission, isSelected, onPress }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  // The ink colours the title and the rest styles the box, so the two are parted before the box
  // goes into the style list.
  const { ink, ...selectedBox } = selectedLook(theme);
  const { id, nom, description } = permission;
  // An empty name falls through as a missing one does. With nom '' and a description, the
  // description becomes the title and is not repeated below it; with neither, the id is shown.
  const title = nom || description || id;
  return (
    <Touchable
      role="checkbox"
      aria-checked={isSelected}
      aria-label={title}
      onPress={onPress}
      style={[styles.tile, { backgroundColor: colors.surfaceVariant }, isSelected && selectedBox]}
    >
      <Text numberOfLines={2} color={isSelected ? ink : colors.text} style={styles.title}>
        {title}
      </Text>
      {description && description !== title ? (
        <Text variant="caption" numberOfLines={2} color={colors.textSecondary}>
          {description}
        </Text>
      ) : null}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tile: {
    flex: 1,
    minHeight: 48,
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: spacing.snug,
    paddingVertical: spacing.sm,
    borderRadius: corners.card,
    borderWidth: 1,
    borderColor: 'transparent',
  },
  title: { fontSize: 14, fontWeight: '500' },
});
