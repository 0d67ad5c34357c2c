import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Backdrop } from './Backdrop';

type Props = {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  onBackdropPress?: (() => void) | undefined;
};

/** Fills its place with a blurred, slightly darkened view of what lies beneath, the children centred on it. */
export function BlurModalOverlay({ children, style, onBackdropPress }: Props) {
  return (
    <View style={[StyleSheet.absoluteFill, styles.overlay, style]}>
      <Backdrop onPress={onBackdropPress} style={styles.blur} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  overlay: { alignItems: 'center', justifyContent: 'center' },
  // @ts-expect-error: react-native's types know no backdrop filter; the browser does.
  blur: { backgroundColor: 'rgba(0, 0, 0, 0.2)', backdropFilter: 'blur(3px)' },
});
