/*
 * Shows the open cart as a scrolling list of rows, or a message while it is empty. The lines and
 * VAT letters come from the cart store, the called courses from the parent. Rows enter their views
 * in a map held by the scroll hook, and the list reports its height there, so that the hook can
 * centre the line that has changed.
 */
import { memo, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { CartItem } from '../../cart/CartItem';
import type { CalledCourses } from '../../cart/courses/courses';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import { useUnsentLines } from '../courses/useUnsentLines';
import { TicketLineRow } from './TicketLineRow';

/** Above the keypad of a low window only the words fit. */
const ROOM_FOR_ICON = 110;
/** Whatever else wants room in the panel. */
const TWO_LINES = 84;
/**
 * One array for all renders; a new empty one each time would look like a change to code that
 * compares by reference.
 */
const NONE: readonly CartItem[] = [];

type Props = {
  onActionPress: (item: CartItem) => void;
  /** The courses that were called; null while courses aren't managed. */
  suitesAppelees: CalledCourses | null;
  isSmallTablet: boolean;
};

/** The lines of the open cart, or the word that there are none. */
export const TicketLines = memo(function TicketLines({
  onActionPress,
  suitesAppelees,
  isSmallTablet,
}: Props) {
  const items = useTicketSelector((cart) => cart.items);
  // Letters are given only on a mixed ticket; otherwise this is null and the rows show none.
  const lettres = useTicketSelector((cart) => (cart.isTicketMixte ? cart.tauxTvaMapping : null));
  const { list, content, height, itemRefs } = useScrollToChange(items);
  const unsent = useUnsentLines(suitesAppelees ? items : NONE);
  // Comes after all hooks, because React needs the same ones to run in each render.
  if (items.length === 0) return <EmptyCart />;
  // A line counts as called when its level is above 0, that course was called and the line isn't
  // among the unsent ones.
  return (
    <ScrollView
      ref={list}
      style={styles.list}
      onLayout={({ nativeEvent }) => {
        // Kept in a ref because only the later scroll reads it; state would draw the list again
        // for nothing.
        height.current = nativeEvent.layout.height;
      }}
    >
      <View ref={content} style={styles.rows}>
        {items.map((item) => (
          <TicketLineRow
            key={item.itemId}
            item={item}
            onActionPress={onActionPress}
            itemRefs={itemRefs}
            lettreTva={(item.tauxTva > 0 && lettres?.get(item.tauxTva)) || null}
            hasCourses={suitesAppelees !== null}
            isCalled={
              item.niveauSuite > 0 && Boolean(suitesAppelees?.[item.niveauSuite]) && !unsent.has(item.itemId)
            }
            isSmallTablet={isSmallTablet}
          />
        ))}
      </View>
    </ScrollView>
  );
});

function EmptyCart() {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Starts true until the first layout; a height of exactly 110 keeps the icon. The view fills the
  // room it is given, whatever it holds, so hiding the icon doesn't change the measured height and
  // set off a loop.
  const [hasRoom, setHasRoom] = useState(true);
  return (
    <View
      style={styles.empty}
      onLayout={({ nativeEvent }) => setHasRoom(nativeEvent.layout.height >= ROOM_FOR_ICON)}
    >
      {hasRoom ? (
        <Icon name="bag-handle-outline" size={64} color={colors.textSecondary} style={styles.emptyIcon} />
      ) : null}
      <Text color={colors.textSecondary} style={styles.emptyTitle}>
        {t('ticket.panel.emptyCart')}
      </Text>
      <Text variant="hint" color={colors.textSecondary} style={styles.emptyHint}>
        {t('ticket.panel.emptyCartHint')}
      </Text>
    </View>
  );
}

const PAUSE_MS = 100;

/** The first line with another quantity than before, else the last line. */
function changedLine(items: readonly CartItem[], before: readonly CartItem[]): CartItem | undefined {
  // A line absent before has no entry and can't match as changed, so adding a new line falls
  // through to the last one.
  const quantities = new Map(before.map(({ itemId, quantity }) => [itemId, quantity]));
  return (
    items.find(({ itemId, quantity }) => quantities.has(itemId) && quantities.get(itemId) !== quantity) ??
    items.at(-1)
  );
}

/** Brings the line that a change concerns to the middle of the list. */
function useScrollToChange(items: readonly CartItem[]) {
  const list = useRef<ScrollView>(null);
  const content = useRef<View>(null);
  const height = useRef(0);
  // Made once by the initialiser and kept, so the rows and the effect share the same map.
  const [itemRefs] = useState(() => new Map<string, View>());
  const seen = useRef<readonly CartItem[]>([]);

  useEffect(() => {
    const changed = changedLine(items, seen.current);
    // Only an empty cart gives no line.
    if (!changed) return;
    // Noted before the timer runs, so that a change which cancels it is still compared with these
    // items.
    seen.current = items;
    const timer = setTimeout(() => {
      if (!content.current) return;
      itemRefs.get(changed.itemId)?.measureLayout(content.current, (_x, top, _width, rowHeight) => {
        // A row of 40 at 500 in a list 300 high gives 500 + (40 - 300) / 2 = 370; near the top the
        // result would be negative and becomes 0.
        const y = Math.max(0, top + (rowHeight - height.current) / 2);
        list.current?.scrollTo({ y, animated: true });
      });
    }, PAUSE_MS);
    return () => clearTimeout(timer);
  }, [items, itemRefs]);

  return { list, content, height, itemRefs };
}

const styles = StyleSheet.create({
  list: { flex: 1, minHeight: TWO_LINES },
  rows: { gap: spacing.xs, padding: spacing.xs },
  empty: {
    flex: 1,
    minHeight: 0,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  emptyIcon: { opacity: 0.6 },
  emptyTitle: { fontSize: 16, fontStyle: 'italic' },
  emptyHint: { opacity: 0.7 },
});
