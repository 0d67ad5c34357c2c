import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { PeriodPicker } from '../../reports/period/PeriodPicker';
import type { DateRange } from '../../reports/period/ReportPeriod';
import { Dialog } from '../../ui/Dialog';
import { EmptyState } from '../../ui/EmptyState';
import { SearchField } from '../../ui/SearchField';
import { spacing } from '../../ui/theme/spacing';
import { useWindow } from '../../ui/useWindow';
import { TicketPreview } from '../preview/TicketPreview';
import type { JournalRow } from './JournalRow';
import { TicketCard } from './TicketCard';
import { useJournal } from './useJournal';

/** So long the typing must rest before it is looked for. */
const REST = 300;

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
  const { isWide, height } = useWindow();
  const [typed, setTyped] = useState('');
  const [text, setText] = useState('');
  const [period, setPeriod] = useState<DateRange | null>(null);
  const [opened, setOpened] = useState<JournalRow | null>(null);
  const search = useMemo(
    () => period && { startDate: period.startDate, endDate: period.endDate, text },
    [period, text],
  );
  const { rows, loadMore } = useJournal(search);

  useEffect(() => {
    const timer = setTimeout(() => setText(typed), REST);
    return () => clearTimeout(timer);
  }, [typed]);

  const hasSelected = useRef(false);
  const newest = rows?.[0];
  useEffect(() => {
    if (!isWide || !newest || hasSelected.current) return;
    hasSelected.current = true;
    onTicketSelect(newest);
  }, [isWide, newest, onTicketSelect]);

  const open = useCallback(
    (ticket: JournalRow) => (isWide ? onTicketSelect(ticket) : setOpened(ticket)),
    [isWide, onTicketSelect],
  );
  return (
    <View style={styles.journal}>
      <SearchField
        placeholder={t('ticket.components.ticketsList.searchPlaceholder')}
        value={typed}
        onChangeText={setTyped}
        spellCheck={false}
      />
      <PeriodPicker shared={false} onPeriodChange={setPeriod} />
      {rows?.length === 0 ? (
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
          key={search && `${search.startDate.getTime()} ${search.text}`}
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
          extraData={selectedTicket?.id}
          onEndReached={loadMore}
          onEndReachedThreshold={0.3}
          showsVerticalScrollIndicator={false}
          style={styles.list}
        />
      )}
      <Dialog
        visible={opened !== null && !isWide}
        onClose={() => setOpened(null)}
        title={t('ticket.components.ticketsList.modal.title')}
        closeLabel={t('ticket.components.ticketsList.modal.close')}
        width={560}
        share={0.95}
        height={Math.round(0.85 * height)}
        scrolls={false}
      >
        <TicketPreview
          ticket={opened}
          onReopenTicket={() => {
            setOpened(null);
            onReopenTicket?.();
          }}
        />
      </Dialog>
    </View>
  );
}

const styles = StyleSheet.create({
  journal: { flex: 1, minWidth: 0, minHeight: 0, gap: spacing.snug, padding: spacing.md },
  list: { flex: 1 },
});
