/*
 * Makes room below its children while the keyboard is open, by a measured padding on Android and
 * by React Native's own view elsewhere.
 */
import type { ReactNode } from 'react';
import { KeyboardAvoidingView, type StyleProp, View, type ViewStyle } from 'react-native';
import { platform } from '../../platform/platform';
import { useAndroidKeyboardHeight } from './useAndroidKeyboardHeight';

type Props = {
  style?: StyleProp<ViewStyle>;
  pointerEvents?: 'auto' | 'none' | 'box-none' | 'box-only';
  children?: ReactNode;
};

/** Keeps what it centres above the on-screen keyboard. */
export function KeyboardAvoidingOverlay({ style, pointerEvents = 'auto', children }: Props) {
  const keyboard = useAndroidKeyboardHeight();
  // The padding comes after the caller's style, so it replaces a bottom padding given there, even
  // with 0 while the keyboard is closed.
  if (platform.os === 'android') {
    return <View style={[style, { pointerEvents, paddingBottom: keyboard }]}>{children}</View>;
  }
  return (
    <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={8} style={[style, { pointerEvents }]}>
      {children}
    </KeyboardAvoidingView>
  );
}
