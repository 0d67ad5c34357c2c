import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

type Props = {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  onBackdropPress?: (() => void) | undefined;
};

/** Fills its place with a blurred, slightly darkened view of what lies beneath, the children centred on it. */
export function BlurModalOverlay({ children, style, onBackdropPress }: Props) {
  return (
    <View style={[StyleSheet.absoluteFill, styles.overlay, style]}>
      <Pressable
        aria-hidden
        tabIndex={-1}
        testID="backdrop"
        disabled={!onBackdropPress}
        onPress={onBackdropPress}
        style={[StyleSheet.absoluteFill, styles.blur]}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  overlay: { alignItems: 'center', justifyContent: 'center' },
  // @ts-expect-error: react-native's types know no backdrop filter; the browser does.
  blur: { backgroundColor: 'rgba(0, 0, 0, 0.2)', backdropFilter: 'blur(3px)' },
});
