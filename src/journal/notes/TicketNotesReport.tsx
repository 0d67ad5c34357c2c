/*
 * Shows the tickets that carry a note, narrowed by a period and a text or searched through the
 * whole history. Period, switch and rested text are joined into one search object; useTicketPages
 * reads its pages through NOTES and renews listed tickets as they change. Reaching the end of the
 * list asks for the next page, and pressing a row opens that ticket in the preview dialog.
 */
import { useMemo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { copyFields, type FieldsOf } from '../../data/copyFields';
import { RealmService } from '../../data/RealmService';
import type { Ticket } from '../../data/records';
import { useTranslation } from '../../i18n/useTranslation';
import { EmptyState } from '../../reports/kit/EmptyState';
import { ErrorState } from '../../reports/kit/ErrorState';
import { ReportScreenHeader } from '../../reports/kit/ReportScreenHeader';
import { PeriodPicker } from '../../reports/period/PeriodPicker';
import type { ReportPeriod } from '../../reports/period/ReportPeriod';
import { SearchField } from '../../ui/SearchField';
import { Switch } from '../../ui/Switch';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useRested } from '../../ui/useRested';
import { nextPage } from '../list/nextPage';
import { useTicketPages } from '../list/useTicketPages';
import { TicketPreviewDialog } from '../preview/TicketPreviewDialog';
import { buildTicketNotesFilter, type NotesSearch } from './buildTicketNotesFilter';
import { NoteRow } from './NoteRow';

const toRow = (ticket: Ticket) => copyFields('Ticket', ticket);

/**
 * Must live outside the component: the hook reloads when read is another function, so one made at
 * each render would load, render and load again without end.
 */
const NOTES = {
  toRow,
  read: (search: NotesSearch, listed: readonly FieldsOf<'Ticket'>[]) =>
    nextPage(RealmService.getReadable().all('Ticket').where(buildTicketNotesFilter(search)), listed).map(
      toRow,
    ),
};

/** Finds tickets again by what was noted on them. */
export function TicketNotesReport() {
  const { t } = useTranslation();
  // Stays null until PeriodPicker reports a period.
  const [period, setPeriod] = useState<ReportPeriod | null>(null);
  const [allHistory, setAllHistory] = useState(false);
  const [typed, setTyped] = useState('');
  const [opened, setOpened] = useState<FieldsOf<'Ticket'> | null>(null);
  const search = useRested(typed);
  // The hook loads anew for each new object and compares searches by identity, so this memo keeps
  // a mere render from starting over. Null holds the reading back while no period is known; the
  // whole history needs none.
  const wanted = useMemo(() => {
    if (allHistory) return { allHistory, search };
    return period && { startDate: period.startDate, endDate: period.endDate, search };
  }, [period, allHistory, search]);
  const { rows, error, loadMore, retry } = useTicketPages(wanted, NOTES);

  // An error goes first, since rows of an earlier reading may still be held; the list gets no data
  // then, so that this shows in their place. Null rows mean that nothing has been read yet, which
  // must not look like an empty result.
  function nothing() {
    if (error) return <ErrorState message={error} onRetry={retry} />;
    if (!rows) return null;
    // Trimmed as in the filter: a text of blanks narrows nothing, so the message speaks of the
    // period.
    return search.trim() ? (
      <EmptyState icon="search-outline" title={t('reports.notes.emptySearch')} />
    ) : (
      <EmptyState icon="document-text-outline" title={t('reports.notes.emptyPeriod')} />
    );
  }

  // The header is passed as an element. An inline component would be a new type at each render and
  // would remount the search field, losing its focus. PeriodPicker stays mounted under the whole
  // history, only dimmed and closed to touch.
  return (
    <>
      <FlatList
        data={error ? [] : rows}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <NoteRow ticket={item} onPress={setOpened} />}
        onEndReached={loadMore}
        onEndReachedThreshold={0.3}
        ListEmptyComponent={nothing()}
        ListHeaderComponent={
          <ReportScreenHeader title={t('reports.notes.title')} subtitle={t('reports.notes.subtitle')}>
            <View style={allHistory && styles.unused}>
              <PeriodPicker onPeriodChange={setPeriod} />
            </View>
            <View style={styles.tools}>
              <SearchField
                placeholder={t('reports.notes.searchPlaceholder')}
                value={typed}
                onChangeText={setTyped}
                spellCheck={false}
                style={styles.search}
              />
              <View style={styles.tool}>
                <Text variant="hint">{t('reports.notes.allHistory')}</Text>
                <Switch
                  label={t('reports.notes.allHistory')}
                  value={allHistory}
                  onValueChange={setAllHistory}
                />
              </View>
            </View>
          </ReportScreenHeader>
        }
        contentContainerStyle={styles.page}
      />
      <TicketPreviewDialog ticket={opened} onClose={() => setOpened(null)} />
    </>
  );
}

const styles = StyleSheet.create({
  page: { padding: spacing.md },
  unused: { opacity: 0.5, pointerEvents: 'none' },
  tools: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.snug },
  search: { flexGrow: 1, flexBasis: 240 },
  tool: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 48 },
});
