/*
 * Draws one decor element as a faded shape, with an icon in the middle or else its label. The
 * outline comes from elementShape, the colour from the element itself or, if it has none, from the
 * theme. It is hidden from screen readers.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { useTheme } from '../../ui/theme/useTheme';
import { elementShape } from './elementShape';
import { ICONES_DECOR_MDI } from './ICONES_DECOR_MDI';
import type { ElementPose } from './placerElements';

/** A wall, a plant, the bar: it helps to find one's way, and lets every touch through. */
export const FloorPlanDecor = memo(function FloorPlanDecor({ element, rectangle }: ElementPose) {
  const { colors } = useTheme();
  const { icone, libelle, couleur } = element;
  // No icon and an icon that isn't in the table end alike: the label is shown.
  const glyph = icone && ICONES_DECOR_MDI[icone];
  // The icon takes half the shorter side, but at least 10: 60 by 30 gives 15, and 40 by 12 gives
  // 10 instead of 6.
  return (
    <View
      aria-hidden
      style={[styles.decor, elementShape(element, rectangle), { backgroundColor: couleur || colors.border }]}
    >
      {glyph ? (
        <Icon
          library="MaterialDesignIcons"
          name={glyph}
          size={Math.max(10, Math.min(rectangle.largeur, rectangle.hauteur) / 2)}
          color={colors.textSecondary}
        />
      ) : (
        <Text numberOfLines={1} color={colors.textSecondary} style={styles.label}>
          {libelle}
        </Text>
      )}
    </View>
  );
});

/**
 * The opacity is on the whole element, so the icon and the label fade along with the background.
 */
const styles = StyleSheet.create({
  decor: {
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    opacity: 0.45,
    pointerEvents: 'none',
  },
  label: { fontSize: 10 },
});
