import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

type Props = { onPress?: (() => void) | undefined; style?: StyleProp<ViewStyle> };

/** Fills the place behind a panel and takes the presses beside it; nobody needs to hear of it or tab to it. */
export function Backdrop({ onPress, style }: Props) {
  return (
    <Pressable
      aria-hidden
      tabIndex={-1}
      testID="backdrop"
      onPress={onPress}
      style={[StyleSheet.absoluteFill, styles.backdrop, style]}
    />
  );
}

const styles = StyleSheet.create({ backdrop: { cursor: 'auto' } });
