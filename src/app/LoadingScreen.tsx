import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../i18n/useTranslation';
import { Icon } from '../ui/Icon';
import { QuilloraMark } from '../ui/QuilloraMark';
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

const BADGE_MARGIN = 50;

export function LoadingScreen() {
  const { colors } = useTheme();
  const { t } = useTranslation();
  const { width, height, isWide } = useWindow();
  const sideMargin = isWide ? 40 : 20;
  const badge = Math.min(400, width - 2 * sideMargin, 0.6 * height);
  return (
    <View role="status" style={[styles.page, { backgroundColor: colors.primary }]}>
      <View style={[styles.badge, { width: badge, height: badge, marginBottom: isWide ? 40 : 30 }]}>
        <QuilloraMark size={badge - 2 * BADGE_MARGIN} />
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
  badge: { alignItems: 'center', justifyContent: 'center', borderRadius: 80, backgroundColor: '#13222d' },
  turning,
  text: { marginTop: 20, paddingHorizontal: 20, fontSize: 24, textAlign: 'center', opacity: 0.8 },
});
