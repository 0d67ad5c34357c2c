import { Children, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { EmptyState } from '../EmptyState';
import { RefreshControl } from '../gestures/RefreshControl';
import { SearchField } from '../SearchField';
import { spacing } from '../theme/spacing';
import { useTheme } from '../theme/useTheme';
import { SettingsList } from './SettingsList';

type Props = {
  header: ReactNode;
  search?: string;
  /** Without it nothing can be searched. */
  onSearch?: (search: string) => void;
  searchPlaceholder?: string;
  /** At the end of the search row. */
  actions?: ReactNode;
  /** Stands in place of the list when there are no rows. */
  empty: {
    readonly icon: string;
    readonly title: string;
    readonly message?: string;
    readonly action?: ReactNode;
  };
  onRefresh?: () => void;
  /** Stands above the rows; room for a line of it is kept, so that no row moves when it goes. */
  note?: ReactNode;
  /** Scroll with the rows. */
  above?: ReactNode;
  below?: ReactNode;
  /** In place of rows that are too many to be all drawn: a list that scrolls by itself. */
  list?: ReactNode;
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
      {props.onSearch ? (
        <View style={[styles.searchRow, { borderColor: colors.borderLight }]}>
          <SearchField
            value={props.search ?? ''}
            onChangeText={props.onSearch}
            placeholder={props.searchPlaceholder}
            aria-label={t('common.search')}
            spellCheck={false}
            style={styles.search}
          />
          {props.actions ? <View style={styles.actions}>{props.actions}</View> : null}
        </View>
      ) : null}
      <View style={styles.list}>
        {props.list ?? (
          <ScrollView
            contentContainerStyle={styles.content}
            refreshControl={props.onRefresh && <RefreshControl onRefresh={props.onRefresh} />}
          >
            {props.above ? <View style={styles.above}>{props.above}</View> : null}
            {props.note === undefined ? null : <View style={styles.note}>{props.note}</View>}
            {Children.count(props.children) > 0 ? (
              <SettingsList>{props.children}</SettingsList>
            ) : (
              <EmptyState {...props.empty} />
            )}
            {props.below ? <View style={styles.below}>{props.below}</View> : null}
          </ScrollView>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  // The line keeps the list, which goes on under it, apart from the field.
  searchRow: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: spacing.snug,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.snug,
    borderBottomWidth: 1,
  },
  // Where a button would leave no room to type, it goes under the field, over the whole width.
  search: { flexGrow: 1000, flexShrink: 1, flexBasis: 160 },
  actions: { flexGrow: 1 },
  list: { flex: 1, minHeight: 0 },
  above: { paddingBottom: spacing.md },
  below: { gap: spacing.md, paddingTop: spacing.md },
  note: { minHeight: 24 },
  content: { flexGrow: 1, padding: spacing.md },
});
