import { useCallback, useRef } from 'react';
import { Animated } from 'react-native';

/** A horizontal offset that says no: the way a head is shaken. */
export function useShake() {
  const offset = useRef(new Animated.Value(0)).current;
  const shake = useCallback(() => {
    const steps = [10, -10, 10, 0].map((toValue) =>
      Animated.timing(offset, { toValue, duration: 100, useNativeDriver: false }),
    );
    Animated.sequence(steps).start();
  }, [offset]);
  return { style: { transform: [{ translateX: offset }] }, shake };
}
