import { StyleSheet, View } from 'react-native';
import type { CartItem } from '../../../cart/CartItem';
import { useTicketSelector } from '../../../cart/useTicketSelector';
import { formatQuantite } from '../../../data/formatQuantite';
import { exactAmount } from '../../../data/money/roundToStep';
import { Text } from '../../../ui/Text';
import { corners } from '../../../ui/theme/corners';
import { useTheme } from '../../../ui/theme/useTheme';

/** How many of an article are in the cart. It counts by itself, so that a sale draws nothing else of the tile. */
export function ArticleCount({ articleId, compact }: { articleId: string; compact: boolean }) {
  const { primary } = useTheme().colors;
  const count = useTicketSelector(({ items }) => unitsInCart(items).get(articleId) ?? 0);
  if (count <= 0) return null;
  if (compact) return <View style={[styles.dot, { backgroundColor: primary }]} />;
  return (
    <View style={[styles.badge, { backgroundColor: primary }]}>
      <Text color="#FFFFFF" style={styles.count}>
        {formatQuantite(count)}
      </Text>
    </View>
  );
}

/** Counted once for each state of the cart, however many tiles ask. */
const counted = new WeakMap<readonly CartItem[], ReadonlyMap<string, number>>();

/** How many of each article the lines hold together, by its id. */
function unitsInCart(items: readonly CartItem[]): ReadonlyMap<string, number> {
  const known = counted.get(items);
  if (known) return known;
  const units = new Map<string, number>();
  for (const { article, quantity } of items) {
    units.set(article.id, exactAmount((units.get(article.id) ?? 0) + quantity));
  }
  counted.set(items, units);
  return units;
}

const styles = StyleSheet.create({
  badge: {
    position: 'absolute',
    right: 4,
    bottom: 4,
    minWidth: 20,
    height: 20,
    paddingHorizontal: 5,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corners.round,
  },
  count: { fontSize: 12, lineHeight: 16, fontWeight: '700' },
  dot: { position: 'absolute', top: 5, right: 5, width: 4, height: 4, borderRadius: 2 },
});
