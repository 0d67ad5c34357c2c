import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { SearchField } from '../../ui/SearchField';

const PAUSE = 220;

/** Tells what to look for as soon as the operator pauses; until then nothing else is drawn again. */
export function QueryField({ onSearch }: { onSearch: (query: string) => void }) {
  const { t } = useTranslation();
  const [query, setQuery] = useState('');
  useEffect(() => {
    const timer = setTimeout(() => onSearch(query), PAUSE);
    return () => clearTimeout(timer);
  }, [query, onSearch]);
  return (
    <SearchField
      autoFocus
      enterKeyHint="search"
      placeholder={t('topBar.search.placeholder')}
      value={query}
      onChangeText={setQuery}
      style={styles.field}
    />
  );
}

const styles = StyleSheet.create({ field: { marginHorizontal: 20, marginBottom: 12 } });
