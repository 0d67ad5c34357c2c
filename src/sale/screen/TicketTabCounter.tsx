/*
 * Follows the number of articles in the cart and draws it as a badge. As it subscribes by itself,
 * a new count needn't render the whole tab bar.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTicketSelector } from '../../cart/useTicketSelector';
import { formatQuantite } from '../../data/formatQuantite';
import { Text } from '../../ui/Text';
import { corners } from '../../ui/theme/corners';
import { useTheme } from '../../ui/theme/useTheme';

/** How many articles are in the cart, on the tab that leads to it. */
export const TicketTabCounter = memo(function TicketTabCounter({ isActive }: { isActive: boolean }) {
  // The two colours change places on the active tab, which is itself filled with primary; a
  // primary badge would vanish there.
  const { primary, onPrimary } = useTheme().colors;
  const count = useTicketSelector(({ itemCount }) => itemCount);
  // An empty cart gets no badge rather than a zero.
  if (count <= 0) return null;
  return (
    <View style={[styles.badge, { backgroundColor: isActive ? onPrimary : primary }]}>
      <Text variant="badge" color={isActive ? primary : onPrimary} style={styles.count}>
        {formatQuantite(count)}
      </Text>
    </View>
  );
});

const styles = StyleSheet.create({
  badge: {
    minWidth: 24,
    paddingHorizontal: 6,
    paddingVertical: 2,
    alignItems: 'center',
    borderRadius: corners.round,
  },
  count: { fontSize: 14, lineHeight: 20 },
});
