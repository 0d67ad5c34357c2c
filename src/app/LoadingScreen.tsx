import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { QuilloraMark } from '../ui/brand/QuilloraMark';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { useTheme } from '../ui/theme/useTheme';
import { useWindow } from '../ui/useWindow';

/** Left to the browser: it goes on turning while the database is being read. */
const turning: object = {
  animationKeyframes: { from: { transform: 'rotate(0deg)' }, to: { transform: 'rotate(360deg)' } },
  animationDuration: '2s',
  animationTimingFunction: 'ease-in-out',
  animationIterationCount: 'infinite',
};

export function LoadingScreen() {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { width, height, isWide } = useWindow();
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
        <Icon name="hourglass-outline" size={45} color="#FFFFFF" />
      </View>
      <Text color="#FFFFFF" style={styles.text}>
        {t('app.starting')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  badge: { alignItems: 'center', justifyContent: 'center', backgroundColor: '#13222d' },
  turning,
  text: { marginTop: 20, paddingHorizontal: 20, fontSize: 24, textAlign: 'center', opacity: 0.8 },
});
