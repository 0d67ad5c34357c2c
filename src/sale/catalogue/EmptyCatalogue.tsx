import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { EmptyState } from '../../ui/EmptyState';
import { Notice } from '../../ui/Notice';

/** Stands where a register without articles would show them, and says how to go on. */
export function EmptyCatalogue({ compact }: { compact: boolean }) {
  const { t } = useTranslation();
  const message = `${t('app.notYet.articles')} ${t('app.notYet.tryDemo')}`;
  if (compact) return <Notice text={message} />;
  return (
    <View style={styles.middle}>
      <EmptyState icon="grid-outline" title={t('articles.empty.noArticles')} message={message} />
    </View>
  );
}

const styles = StyleSheet.create({ middle: { flex: 1, justifyContent: 'center' } });
