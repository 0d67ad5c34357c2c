/*
 * Draws a small screen in the colours of one mode and lets the user change to that mode by tapping
 * it. The miniature's colours come from the palette of the mode offered, while the current mode
 * and the way to change it come from useTheme. PictureTile handles the press and the marking.
 */
import { StyleSheet, View } from 'react-native';
import { colors as palettes } from '../ui/theme/colors';
import { corners } from '../ui/theme/corners';
import { spacing } from '../ui/theme/spacing';
import { useTheme } from '../ui/theme/useTheme';
import { PictureTile } from './PictureTile';

type Props = { mode: keyof typeof palettes; label: string };

/** Shows a mode in miniature, and switches to it. */
export function ModeTile({ mode, label }: Props) {
  // toggleTheme is told no target mode, so it fits only a tile that isn't current; PictureTile
  // holds back the press on the current one.
  const { colors, isDarkMode, toggleTheme } = useTheme();
  // Background, panel and border show the offered mode even while the other one is active. The bar
  // takes its primary colour from the active theme instead.
  const { background, surface, border } = palettes[mode];
  return (
    <PictureTile
      label={label}
      isCurrent={(mode === 'dark') === isDarkMode}
      onChoose={() => void toggleTheme()}
    >
      <View style={[styles.screen, { backgroundColor: background, borderColor: border }]}>
        <View style={[styles.panel, { backgroundColor: surface }]}>
          <View style={[styles.bar, { backgroundColor: colors.primary }]} />
        </View>
      </View>
    </PictureTile>
  );
}

const styles = StyleSheet.create({
  screen: {
    height: 88,
    borderRadius: corners.control,
    borderWidth: 1,
    padding: spacing.snug,
    justifyContent: 'flex-end',
  },
  panel: { height: 52, borderRadius: corners.control, overflow: 'hidden', justifyContent: 'flex-end' },
  bar: { height: 6 },
});
