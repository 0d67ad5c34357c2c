/*
 * Renders a selectable tile that behaves as a radio button: a picture on top, a caption with a
 * check mark below. The parent owns the choice and passes it in as isCurrent; a press only reports
 * back through onChoose, and the look changes once the parent renders again with a new value.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { corners } from '../ui/theme/corners';
import { selectedLook } from '../ui/theme/selectedLook';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';

type Props = {
  label: string;
  isCurrent: boolean;
  /** Not called for the current one. */
  onChoose: () => void;
  /** Shows the choice in miniature. */
  children: ReactNode;
};

/** One of two or three choices side by side, each with its picture. */
export function PictureTile({ label, isCurrent, onChoose, children }: Props) {
  const theme = useTheme();
  const { colors } = theme;
  // ink colours the icon and is no box style, so it is taken out before the rest is applied to the
  // tile.
  const { ink, ...selectedBox } = selectedLook(theme);
  return (
    <Touchable
      role="radio"
      aria-checked={isCurrent}
      aria-label={label}
      onPress={() => {
        // Callers rely on this check: ModeTile passes a plain toggle, which a press on the current
        // tile would turn to the other mode.
        if (!isCurrent) onChoose();
      }}
      style={[styles.tile, isCurrent ? selectedBox : { borderColor: colors.border }]}
    >
      {children}
      <View style={styles.caption}>
        <Text style={[styles.label, isCurrent && styles.current]}>{label}</Text>
        <Icon
          name={isCurrent ? 'checkmark-circle' : 'ellipse-outline'}
          size={22}
          color={isCurrent ? ink : colors.textTertiary}
        />
      </View>
    </Touchable>
  );
}

/**
 * flex: 1 with minWidth: 0 gives neighbouring tiles equal widths and lets a long caption shrink
 * instead of pushing the tile wider.
 */
const styles = StyleSheet.create({
  tile: {
    flex: 1,
    minWidth: 0,
    gap: spacing.snug,
    padding: spacing.snug,
    borderRadius: corners.panel,
    borderWidth: 2,
  },
  caption: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  label: { flex: 1, minWidth: 0 },
  current: { fontWeight: '600' },
});
