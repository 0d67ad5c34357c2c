import { StyleSheet, View } from 'react-native';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { colors as palettes } from '../ui/theme/colors';
import { corners } from '../ui/theme/corners';
import { selectedLook } from '../ui/theme/selectedLook';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';

type Props = { mode: keyof typeof palettes; label: string };

/** Shows a mode in miniature, and switches to it. */
export function ModeTile({ mode, label }: Props) {
  const theme = useTheme();
  const { colors, isDarkMode, toggleTheme } = theme;
  const { ink, ...selectedBox } = selectedLook(theme);
  const isCurrent = (mode === 'dark') === isDarkMode;
  const { background, surface, border } = palettes[mode];
  return (
    <Touchable
      role="radio"
      aria-checked={isCurrent}
      aria-label={label}
      onPress={() => {
        if (!isCurrent) void toggleTheme();
      }}
      style={[styles.tile, isCurrent ? selectedBox : { borderColor: colors.border }]}
    >
      <View style={[styles.screen, { backgroundColor: background, borderColor: border }]}>
        <View style={[styles.panel, { backgroundColor: surface }]}>
          <View style={[styles.bar, { backgroundColor: colors.primary }]} />
        </View>
      </View>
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

const styles = StyleSheet.create({
  tile: {
    flex: 1,
    minWidth: 0,
    gap: spacing.snug,
    padding: spacing.snug,
    borderRadius: corners.panel,
    borderWidth: 2,
  },
  screen: {
    height: 88,
    borderRadius: corners.control,
    borderWidth: 1,
    padding: spacing.snug,
    justifyContent: 'flex-end',
  },
  panel: { height: 52, borderRadius: corners.control, overflow: 'hidden', justifyContent: 'flex-end' },
  bar: { height: 6 },
  caption: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  label: { flex: 1, minWidth: 0 },
  current: { fontWeight: '600' },
});
