import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useTheme } from '../theme/useTheme';

type Props = {
  /** True while what `onRefresh` began goes on. */
  refreshing?: boolean;
  onRefresh: () => void;
};

const FAR_ENOUGH = 56;
/** A refresh that is over at once would leave the finger without an answer. */
const LEAST_SHOWN = 500;

/** For the `refreshControl` of a scroll view: pulling its beginning down asks for everything anew. */
export function RefreshControl({ refreshing = false, onRefresh }: Props) {
  const { colors } = useTheme();
  const own = useRef<View>(null);
  const [pulled, setPulled] = useState(0);
  const [isAnswering, setIsAnswering] = useState(false);

  const refresh = useEffectEvent(() => {
    setIsAnswering(true);
    onRefresh();
  });
  useEffect(() => {
    if (!isAnswering) return;
    const timer = setTimeout(() => setIsAnswering(false), LEAST_SHOWN);
    return () => clearTimeout(timer);
  }, [isAnswering]);

  useEffect(() => {
    const scroller = (own.current as unknown as HTMLElement).parentElement!;
    return followPull(scroller, setPulled, () => refresh());
  }, []);

  const isOn = refreshing || isAnswering;
  const height = isOn ? FAR_ENOUGH : Math.min(pulled, FAR_ENOUGH);
  return (
    <View ref={own} style={[styles.place, { height, opacity: height / FAR_ENOUGH }]}>
      {height > 0 ? (
        <ActivityIndicator color={colors.primary} animating={isOn} hidesWhenStopped={false} />
      ) : null}
    </View>
  );
}

/** Tells how far the beginning of the list is being pulled down, and when it is let go far enough down. */
function followPull(
  scroller: HTMLElement,
  onPull: (distance: number) => void,
  onRelease: () => void,
): () => void {
  let start: number | null = null;
  let distance = 0;
  const begin = ({ touches }: TouchEvent) => {
    start = touches.length === 1 && scroller.scrollTop <= 0 ? touches[0]!.clientY : null;
  };
  const move = (event: TouchEvent) => {
    if (start === null) return;
    // The list follows the finger at half its speed, as if held by a spring.
    distance = Math.max(0, (event.touches[0]!.clientY - start) / 2);
    if (distance > 0) event.preventDefault();
    onPull(distance);
  };
  const end = (event: TouchEvent) => {
    if (distance >= FAR_ENOUGH && event.type === 'touchend') onRelease();
    start = null;
    distance = 0;
    onPull(0);
  };
  const listeners = { touchstart: begin, touchmove: move, touchend: end, touchcancel: end };
  const each = Object.entries(listeners) as [keyof typeof listeners, (event: TouchEvent) => void][];
  for (const [type, listener] of each) scroller.addEventListener(type, listener, { passive: false });
  return () => {
    for (const [type, listener] of each) scroller.removeEventListener(type, listener);
  };
}

const styles = StyleSheet.create({
  place: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
