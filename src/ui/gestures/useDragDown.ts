import { useEffect, useRef, useState } from 'react';
import { Animated, PanResponder } from 'react-native';

/** So far a finger must pull before letting go. */
const FAR_ENOUGH = 60;

/** Lets a finger pull something down to close it. Spread the handlers and take the style. */
export function useDragDown(onClose: (() => void) | undefined) {
  const [offset] = useState(() => new Animated.Value(0));
  const close = useRef(onClose);
  useEffect(() => {
    close.current = onClose;
  }, [onClose]);
  const [drag] = useState(() => {
    const settle = () =>
      Animated.timing(offset, { toValue: 0, duration: 120, useNativeDriver: false }).start();
    return PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dy }) => dy > 8,
      onPanResponderMove: (_, { dy }) => offset.setValue(Math.max(0, dy)),
      onPanResponderRelease: (_, { dy }) => (dy > FAR_ENOUGH ? close.current?.() : settle()),
      onPanResponderTerminate: settle,
    });
  });
  return { handlers: drag.panHandlers, style: { transform: [{ translateY: offset }] } };
}
