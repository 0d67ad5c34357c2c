import { StyleSheet, View } from 'react-native';
import { Dialog } from '../../ui/Dialog';
import { NotYet } from '../../ui/NotYet';

type Props = { visible: boolean; onClose: () => void; title: string; icon: string; text: string };

/** Opens where a dialog will stand that the register doesn't have yet, and says so. */
export function NotYetDialog({ icon, text, ...dialog }: Props) {
  return (
    <Dialog {...dialog}>
      <View style={styles.content}>
        <NotYet icon={icon} text={text} />
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ content: { minHeight: 200 } });
