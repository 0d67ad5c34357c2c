/*
 * Fills its space with the primary colour and centres a badge with the mark, a turning hourglass
 * and the given text. The badge follows the size of the window, and the role of status lets a
 * screen reader announce the text.
 */
import { StyleSheet, View } from 'react-native';
import { Icon } from '../Icon';
import { Text } from '../Text';
import { useTheme } from '../theme/useTheme';
import { useWindow } from '../useWindow';
import { QuilloraMark } from './QuilloraMark';

/** Left to the browser: it goes on turning while the page stands still. */
const turning: object = {
  animationKeyframes: { from: { transform: 'rotate(0deg)' }, to: { transform: 'rotate(360deg)' } },
  animationDuration: '2s',
  animationTimingFunction: 'ease-in-out',
  animationIterationCount: 'infinite',
};

/** Fills the window while the register can't be used. */
export function WaitingPicture({ text }: { text: string }) {
  const { colors } = useTheme();
  const { width, height, isWide } = useWindow();
  // The tightest of three limits: 1280 × 800 gives min(400, 896, 400) = 400, and 360 × 640 gives
  // min(400, 252, 320) = 252 with a mark of 189.
  const badge = Math.min(400, 0.7 * width, 0.5 * height);
  return (
    <View role="status" style={[styles.page, { backgroundColor: colors.primary }]}>
      <View
        style={[
          styles.badge,
          { width: badge, height: badge, borderRadius: badge / 5, marginBottom: isWide ? 40 : 30 },
        ]}
      >
        <QuilloraMark size={0.75 * badge} />
      </View>
      <View style={styles.turning}>
        <Icon name="hourglass-outline" size={45} color={colors.onPrimary} />
      </View>
      <Text color={colors.onPrimary} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

/**
 * The keyframes pass through StyleSheet.create, where react-native-web turns them into a CSS
 * animation.
 */
const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  badge: { alignItems: 'center', justifyContent: 'center', backgroundColor: '#13222d' },
  turning,
  text: { marginTop: 20, paddingHorizontal: 20, fontSize: 24, textAlign: 'center', opacity: 0.8 },
});
