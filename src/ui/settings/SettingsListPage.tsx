import { Children, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { EmptyState } from '../EmptyState';
import { RefreshControl } from '../RefreshControl';
import { SearchField } from '../SearchField';
import { useTheme } from '../theme/useTheme';
import { SettingsList } from './SettingsList';

type Props = {
  header: ReactNode;
  search: string;
  onSearch: (search: string) => void;
  searchPlaceholder: string;
  /** At the end of the search row. */
  actions?: ReactNode;
  /** Stands in place of the list when there are no rows. */
  empty: { readonly icon: string; readonly title: string };
  onRefresh: () => void;
  /** The rows of the list. */
  children?: ReactNode;
};

/** A settings page that lists records and searches them. */
export function SettingsListPage(props: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={[styles.page, { backgroundColor: colors.background }]}>
      {props.header}
      <View style={styles.searchRow}>
        <SearchField
          value={props.search}
          onChangeText={props.onSearch}
          placeholder={props.searchPlaceholder}
          aria-label={t('common.search')}
          spellCheck={false}
          style={styles.search}
        />
        {props.actions ? <View style={styles.actions}>{props.actions}</View> : null}
      </View>
      <ScrollView
        contentContainerStyle={styles.content}
        refreshControl={<RefreshControl onRefresh={props.onRefresh} />}
      >
        {Children.count(props.children) > 0 ? (
          <SettingsList>{props.children}</SettingsList>
        ) : (
          <EmptyState {...props.empty} />
        )}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  searchRow: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingTop: 16,
  },
  // Where a button would leave no room to type, it goes under the field, over the whole width.
  search: { flexGrow: 1000, flexShrink: 1, flexBasis: 160 },
  actions: { flexGrow: 1 },
  content: { flexGrow: 1, padding: 16 },
});
