import { StyleSheet, View } from 'react-native';
import { QuilloraMark } from '../ui/QuilloraMark';
import { Text } from '../ui/Text';
import { useTheme } from '../ui/theme/useTheme';

export function App() {
  const { colors } = useTheme();
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <QuilloraMark size={96} color={colors.primary} />
      <Text variant="h1">Quillora</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16 },
});
