import { StyleSheet, View } from 'react-native';
import { normalizeHexColor } from '../../ui/colors/tileColors';
import { corners } from '../../ui/theme/corners';
import { useTheme } from '../../ui/theme/useTheme';

/** Shows the colour of a screen or a folder beside its name. */
export function ColorMark({ color }: { color: string }) {
  const { border } = useTheme().colors;
  return <View style={[styles.mark, { backgroundColor: normalizeHexColor(color), borderColor: border }]} />;
}

const styles = StyleSheet.create({
  mark: { width: 24, height: 24, borderRadius: corners.round, borderWidth: 1 },
});
