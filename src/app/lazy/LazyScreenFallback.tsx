/*
 * Fills the page with a loading indicator while a screen is being fetched. The screen's name comes
 * as a text key and is translated first, then set into the sentence, as in "Chargement de
 * Rapports...".
 */
import { StyleSheet, View } from 'react-native';
import type { TextKey } from '../../i18n/TextKey';
import { useTranslation } from '../../i18n/useTranslation';
import { LoadingIndicator } from '../../ui/LoadingIndicator';
import { useTheme } from '../../ui/theme/useTheme';

export function LazyScreenFallback({ screenName }: { screenName: TextKey }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      <LoadingIndicator label={t('app.preparing', { screen: t(screenName, '') })} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
