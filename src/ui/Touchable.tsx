import type { ReactNode, Ref } from 'react';
import {
  type Insets,
  Pressable,
  type PressableProps,
  type StyleProp,
  View,
  type ViewStyle,
} from 'react-native';

type Props = Omit<PressableProps, 'children' | 'style'> & {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** Added while the finger is down; the surface dims when nothing else is said. */
  pressedStyle?: StyleProp<ViewStyle>;
  ref?: Ref<View>;
};

/** Apart, because react-native's types don't know these of react-native-web. */
const ON_THE_WEB = { delayPressIn: 0, dataSet: { touchable: '' } };

/** Any surface that reacts to a press: answers under the finger at once and can reach beyond its own edge. */
export function Touchable({ children, style, pressedStyle = { opacity: 0.7 }, hitSlop, ...others }: Props) {
  return (
    <Pressable
      role="button"
      {...ON_THE_WEB}
      {...others}
      style={({ pressed }) => [style, pressed && !others.disabled && pressedStyle]}
    >
      {hitSlop ? <View aria-hidden style={reachOf(hitSlop)} /> : null}
      {children}
    </Pressable>
  );
}

/** The browser knows no touch area of its own: an empty view around the surface takes the presses for it. */
function reachOf(slop: Insets | number): ViewStyle {
  const by = typeof slop === 'number' ? { top: slop, bottom: slop, left: slop, right: slop } : slop;
  return {
    position: 'absolute',
    top: -(by.top ?? 0),
    bottom: -(by.bottom ?? 0),
    left: -(by.left ?? 0),
    right: -(by.right ?? 0),
  };
}
