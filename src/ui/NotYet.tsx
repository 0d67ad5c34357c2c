import { StyleSheet, View } from 'react-native';
import { EmptyState } from './EmptyState';

/** Stands in the place of a screen that the register doesn't have yet, and says so. */
export function NotYet({ icon, text }: { icon: string; text: string }) {
  return (
    <View style={styles.page}>
      <EmptyState icon={icon} title={text} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
