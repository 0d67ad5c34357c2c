import { StyleSheet } from 'react-native';
import type { Permission } from '../../data/records';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { useTheme } from '../../ui/theme/useTheme';

type Props = {
  permission: Pick<Permission, 'id' | 'nom' | 'description'>;
  isSelected: boolean;
  onPress: () => void;
};

/** Something that a group may do or not. */
export function PermissionTile({ permission, isSelected, onPress }: Props) {
  const { colors } = useTheme();
  const { id, nom, description } = permission;
  const title = nom || description || id;
  return (
    <Touchable
      role="checkbox"
      aria-checked={isSelected}
      aria-label={title}
      onPress={onPress}
      style={[styles.tile, { backgroundColor: isSelected ? colors.primary : colors.surfaceVariant }]}
    >
      <Text numberOfLines={2} color={isSelected ? '#FFFFFF' : colors.text} style={styles.title}>
        {title}
      </Text>
      {description && description !== title ? (
        <Text variant="caption" numberOfLines={2} color={isSelected ? '#FFFFFF' : colors.textSecondary}>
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
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 12,
  },
  title: { fontSize: 14, fontWeight: '500' },
});
