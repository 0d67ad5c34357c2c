import {
  type GestureResponderEvent,
  Pressable,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from 'react-native';

type Props = {
  onPress?: ((event: GestureResponderEvent) => void) | undefined;
  /** What it is pressed for lies behind it: read by `tapWithEachFinger`. */
  passesPress?: boolean;
  style?: StyleProp<ViewStyle>;
};

const PASSES = { dataSet: { passes: '' } };

/** Fills the place behind a panel and takes the presses beside it; nobody needs to hear of it or tab to it. */
export function Backdrop({ onPress, passesPress = false, style }: Props) {
  return (
    <Pressable
      aria-hidden
      tabIndex={-1}
      testID="backdrop"
      onPress={onPress}
      {...(passesPress && PASSES)}
      style={[StyleSheet.absoluteFill, styles.backdrop, style]}
    />
  );
}

const styles = StyleSheet.create({ backdrop: { cursor: 'auto' } });
