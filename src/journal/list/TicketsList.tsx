/*
 * Lists the sales of a chosen period, page by page, with a search field above them. The period and
 * the rested text make up the search, `useTicketPages` reads its rows, and reaching the end of the
 * list asks for more. A pressed sale goes to the parent on a wide window and into a dialog on a
 * narrow one.
 */
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { ErrorState } from '../../reports/kit/ErrorState';
import { ReadingProgress } from '../../reports/kit/ReadingProgress';
import { PeriodPicker } from '../../reports/period/PeriodPicker';
import type { DateRange } from '../../ui/calendar/DateRange';
import { EmptyState } from '../../ui/EmptyState';
import { SearchField } from '../../ui/SearchField';
import { spacing } from '../../ui/theme/spacing';
import { useRested } from '../../ui/useRested';
import { useWindow } from '../../ui/useWindow';
import { TicketPreviewDialog } from '../preview/TicketPreviewDialog';
import type { JournalRow } from './JournalRow';
import { type JournalSearch, readJournal, searchJournal, toRow } from './readJournal';
import { TicketCard } from './TicketCard';
import { useTicketPages } from './useTicketPages';

/**
 * Kept outside the component, so that the hook gets the same object at every render.
 */
const SALES = {
  toRow,
  // A text of spaces alone counts as no search.
  read: (search: JournalSearch, listed: readonly JournalRow[]) =>
    search.text.trim() ? searchJournal(search, listed) : readJournal(search, listed),
};

type Props = {
  /** On wide windows, which show the ticket beside the list; must stay the same function. */
  onTicketSelect: (ticket: JournalRow) => void;
  selectedTicket: { readonly id: string } | null;
  /** A sale was put back into the cart from a window too narrow for both. */
  onReopenTicket?: () => void;
};

/** The stored sales of a period, the newest first. */
export function TicketsList({ onTicketSelect, selectedTicket, onReopenTicket }: Props) {
  const { t } = useTranslation();
  const { isWide } = useWindow();
  // The field shows `typed` at once, while the search uses `text`, which follows it through
  // `useRested`.
  const [typed, setTyped] = useState('');
  const text = useRested(typed);
  // Null until the picker reports a period; until then `search` is null too.
  const [period, setPeriod] = useState<DateRange | null>(null);
  const [opened, setOpened] = useState<JournalRow | null>(null);
  // A new object only when the period or the text changes, not at every render.
  const search = useMemo(
    () => period && { startDate: period.startDate, endDate: period.endDate, text },
    [period, text],
  );
  const { rows, error, progress, loadMore, retry } = useTicketPages(search, SALES);

  // Lets the first sale be selected once only: later searches and pages leave the operator's
  // choice alone. It stays false on a narrow window, so the selection is made up for if the window
  // becomes wide.
  const hasSelected = useRef(false);
  const newest = rows?.[0];
  useEffect(() => {
    if (!isWide || !newest || hasSelected.current) return;
    hasSelected.current = true;
    onTicketSelect(newest);
  }, [isWide, newest, onTicketSelect]);

  // Keeps its identity between renders, as the memoised cards need.
  const open = useCallback(
    (ticket: JournalRow) => (isWide ? onTicketSelect(ticket) : setOpened(ticket)),
    [isWide, onTicketSelect],
  );
  // An error takes the place of the list, even with rows already read. Only an empty array counts
  // as "nothing found"; rows not yet read leave the list blank. `extraData` is needed because
  // `FlatList` doesn't redraw its items for a selection that its data doesn't contain.
  return (
    <View style={styles.journal}>
      <SearchField
        placeholder={t('ticket.components.ticketsList.searchPlaceholder')}
        value={typed}
        onChangeText={setTyped}
        spellCheck={false}
      />
      <PeriodPicker shared={false} onPeriodChange={setPeriod} />
      <ReadingProgress progress={progress} />
      {error ? (
        <ErrorState message={error} onRetry={retry} />
      ) : rows?.length === 0 ? (
        <EmptyState
          icon="receipt-outline"
          title={t('ticket.components.ticketsList.empty')}
          message={t(
            typed.trim()
              ? 'ticket.components.ticketsList.emptySearch'
              : 'ticket.components.ticketsList.emptyPeriod',
          )}
        />
      ) : (
        <FlatList
          // Another search begins at the top.
          key={search && `${search.startDate.getTime()} ${search.endDate.getTime()} ${search.text}`}
          data={rows}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => (
            <TicketCard
              ticket={item}
              isSelected={isWide && item.id === selectedTicket?.id}
              onPress={open}
              isWide={isWide}
            />
          )}
          // Two screens on either side: else a page of sales is drawn before anybody scrolls.
          windowSize={5}
          initialNumToRender={7}
          extraData={selectedTicket?.id}
          onEndReached={loadMore}
          onEndReachedThreshold={0.3}
          showsVerticalScrollIndicator={false}
          style={styles.list}
          contentContainerStyle={styles.cards}
        />
      )}
      <TicketPreviewDialog ticket={opened} onClose={() => setOpened(null)} onReopenTicket={onReopenTicket} />
    </View>
  );
}

/**
 * The space at the bottom belongs to the scrolled content, not to the frame: cards run down to the
 * edge, and the last one still ends with a gap.
 */
const styles = StyleSheet.create({
  journal: { flex: 1, minWidth: 0, minHeight: 0, gap: spacing.snug, padding: spacing.md, paddingBottom: 0 },
  list: { flex: 1 },
  cards: { paddingBottom: spacing.md },
});
