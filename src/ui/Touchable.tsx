import type { ReactNode, Ref } from 'react';
import {
  type GestureResponderEvent,
  type Insets,
  Pressable,
  type PressableProps,
  type StyleProp,
  View,
  type ViewStyle,
} from 'react-native';
import { useStableActions } from './useStableActions';

export type TouchableProps = Omit<PressableProps, 'children' | 'style'> & {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** Added while the finger is down; the surface dims when nothing else is said. */
  pressedStyle?: StyleProp<ViewStyle>;
  /** Changes when the button comes to do something else: a second tap isn't meant for that. */
  meaning?: string | undefined;
  /**
   * A key or an article: fast fingers follow them wherever they go. A key that does no harm takes them also close to
   * the tap that has just brought it.
   */
  takesEveryTap?: boolean | 'closeBy';
  ref?: Ref<View>;
};

/** Apart, because react-native's types don't know these of react-native-web. The guard of the taps reads them. */
const onTheWeb = (meaning?: string, everyTap?: string) => ({
  delayPressIn: 0,
  dataSet: { touchable: '', meaning, everyTap },
});
const ON_THE_WEB = onTheWeb();

/** Any surface that reacts to a press: answers under the finger at once and can reach beyond its own edge. */
export function Touchable({
  children,
  style,
  pressedStyle = { opacity: 0.7 },
  hitSlop,
  meaning,
  takesEveryTap = false,
  onPress,
  ...others
}: TouchableProps) {
  // react-native-web learns a new function some milliseconds after the frame that shows what it does.
  const { press } = useStableActions({
    press: (event: GestureResponderEvent) => onPress?.(event),
  });
  const everyTap = takesEveryTap === true ? '' : takesEveryTap || undefined;
  return (
    <Pressable
      role="button"
      {...(meaning || takesEveryTap ? onTheWeb(meaning, everyTap) : ON_THE_WEB)}
      {...others}
      onPress={onPress && press}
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
