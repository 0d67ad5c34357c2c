/*
 * Draws a dashed tile with a plus sign, or with a spinner while the thing it stands for is being
 * made. CategoryButton and ArticleButton both return it, so that tabs and article tiles share one
 * look for this state.
 */
import { ActivityIndicator, StyleSheet } from 'react-native';
import { Icon } from '../../../ui/Icon';
import { Text } from '../../../ui/Text';
import { Touchable } from '../../../ui/Touchable';
import { corners } from '../../../ui/theme/corners';
import { useTheme } from '../../../ui/theme/useTheme';

type Props = {
  label: string;
  fontSize: number;
  /** It stands for something that is being made, not for the way to make it. */
  isPending: boolean;
  /**
   * Not called while isPending, because the tile is disabled then.
   */
  onPress?: () => void;
};

/** The dashed tile where something can be added, or soon will be. */
export function PlaceholderTile({ label, fontSize, isPending, onPress }: Props) {
  const { textSecondary } = useTheme().colors;
  // Border, icon and text share the theme's secondary colour. The plus sign grows with the name: a
  // fontSize of 12 gives an icon of 20.
  return (
    <Touchable onPress={onPress} disabled={isPending} style={[styles.tile, { borderColor: textSecondary }]}>
      {isPending ? (
        <ActivityIndicator size="small" color={textSecondary} />
      ) : (
        <Icon name="add" size={fontSize + 8} color={textSecondary} />
      )}
      <Text
        numberOfLines={2}
        color={textSecondary}
        style={[styles.label, { fontSize, lineHeight: Math.round(fontSize * 1.2) }]}
      >
        {label}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tile: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 6,
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderRadius: corners.card,
  },
  label: { fontWeight: '500', textTransform: 'uppercase', textAlign: 'center' },
});
