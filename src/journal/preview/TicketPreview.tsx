/*
 * Shows a stored sale as a paper receipt under a bar with its number and a button for its actions.
 * Only the id comes from the caller: the sale is read from the store through a remembered reading,
 * turned into receipt content and then cut by sheetRows into styled pieces of text. When the
 * stored data changes, the new reading renews heading, badge and receipt together. Without a sale
 * to show, a message takes the place of all this.
 */
import { useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { remembered } from '../../data/remembered';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { EmptyState } from '../../ui/EmptyState';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useWindow } from '../../ui/useWindow';
import { TicketActionsModal } from '../actions/TicketActionsModal';
import { readPreviewTicket } from './readPreviewTicket';
import { sheetRows } from './sheetRows';
import { TicketPreviewService } from './TicketPreviewService';

type Props = {
  /**
   * Just the id is used, so a caller may pass a row whose other fields are out of date.
   */
  ticket: { readonly id: string } | null;
  /** The sale is back in the cart. */
  onReopenTicket?: () => void;
};

/** A stored sale as its receipt, with what can be done to it. It follows what becomes of the sale, here or elsewhere. */
export function TicketPreview({ ticket, onReopenTicket }: Props) {
  const { colors } = useTheme();
  // The language is needed only as a dependency of the receipt's memo below; without it the text
  // would stay in the former language after a switch.
  const { t, language } = useTranslation();
  const { isWide } = useWindow();
  const [isActing, setIsActing] = useState(false);
  const id = ticket?.id ?? '';
  // One reading is made per id and kept across other renders, such as those that open the actions.
  // It names payments, modes and configuration beside the ticket, as a change in these can alter
  // the receipt too.
  const stored = useRemembered(
    useMemo(
      () =>
        remembered(['Ticket', 'PaiementTicket', 'ModePaiement', 'Configuration'], () =>
          readPreviewTicket(id),
        ),
      [id],
    ),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the receipt is written in the language.
  const rows = useMemo(
    () => (stored ? sheetRows(TicketPreviewService.generatePreviewContent(stored, isWide ? 48 : 32)) : []),
    [stored, isWide, language],
  );
  // This return has to stay below the hooks, which React needs called in the same order at each
  // render. From here on stored is set.
  if (!stored)
    return (
      <View style={styles.empty}>
        <EmptyState
          icon="receipt-outline"
          iconSize={64}
          message={t('ticket.components.ticketPreview.noSelection')}
        />
      </View>
    );
  // Number and cancelled state are taken from stored and not from the prop, so a sale cancelled
  // while it is open gets its badge at once. The actions are mounted only while they are open and
  // thus begin afresh each time.
  return (
    <View style={styles.pane}>
      <View style={[styles.bar, { backgroundColor: colors.surface, borderColor: colors.borderLight }]}>
        <View style={styles.heading}>
          <Text role="heading" variant="title" numberOfLines={1}>
            {t('ticket.components.ticketPreview.ticketTitle', { numero: stored.numero })}
          </Text>
          {stored.annule ? <CancelledBadge /> : null}
        </View>
        <Button
          icon="ellipsis-horizontal"
          title={t('ticket.components.ticketPreview.actions')}
          onPress={() => setIsActing(true)}
        />
      </View>
      <ScrollView contentContainerStyle={styles.table}>
        <View style={styles.sheet}>
          {rows.map(({ text, style }, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a piece is its place on the sheet.
            <Text key={place} style={[styles.line, styles[style]]}>
              {text}
            </Text>
          ))}
        </View>
      </ScrollView>
      {isActing ? (
        <TicketActionsModal
          ticket={stored}
          onClose={() => setIsActing(false)}
          onReopenTicket={onReopenTicket}
        />
      ) : null}
    </View>
  );
}

/** Marks a ticket that no longer counts. */
function CancelledBadge() {
  // Rendered only when stored.annule is set; the badge itself checks nothing.
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={[styles.badge, { backgroundColor: colors.error }]}>
      <Icon name="close-circle" size={14} color={colors.onPrimary} />
      <Text variant="badge" color={colors.onPrimary}>
        {t('ticket.components.ticketPreview.canceled')}
      </Text>
    </View>
  );
}

/**
 * Each piece from sheetRows names its style, so normal, small, large, bold and center must keep
 * these names, and a new one needs an entry here. The monospace font keeps columns made with
 * blanks in line. A minHeight of 0 lets the pane shrink below its content, so that the receipt
 * scrolls inside it.
 */
const styles = StyleSheet.create({
  pane: { flex: 1, minHeight: 0 },
  empty: { flex: 1, justifyContent: 'center' },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.sm,
    padding: spacing.md,
    borderBottomWidth: 1,
  },
  heading: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  table: { padding: spacing.md, alignItems: 'center' },
  // Paper is white in the dark too.
  sheet: {
    minHeight: 200,
    padding: spacing.md,
    backgroundColor: '#FFFFFF',
    borderWidth: 1,
    borderColor: '#D0D0D0',
  },
  line: { fontFamily: 'monospace', color: '#000000' },
  normal: { fontSize: 12, lineHeight: 14 },
  small: { fontSize: 9, lineHeight: 11 },
  large: { fontSize: 14, lineHeight: 16 },
  bold: { fontSize: 12, lineHeight: 14, fontWeight: '600' },
  center: { fontSize: 12, lineHeight: 14, textAlign: 'center' },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: 3,
    borderRadius: corners.round,
  },
});
