import { StyleSheet, View } from 'react-native';
import { useTicketSelector } from '../../../cart/useTicketSelector';
import { formatQuantite } from '../../../data/formatQuantite';
import { Text } from '../../../ui/Text';
import { corners } from '../../../ui/theme/corners';
import { useTheme } from '../../../ui/theme/useTheme';
import { unitsInCart } from './unitsInCart';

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
