/*
 * Draws one found article as a row to tap, with its name above its price. The price is worked out
 * from the article and the open cart's order type, so the row needs a TicketProvider above it;
 * what a tap does is left to the caller.
 */
import { StyleSheet } from 'react-native';
import { prixDeVente } from '../../cart/lines/prixDeVente';
import { texteDuPrix } from '../../cart/lines/texteDuPrix';
import { useTicketSelector } from '../../cart/useTicketSelector';
import type { SerializedArticle } from '../../data/preload/SerializedArticle';
import { useTranslation } from '../../i18n/useTranslation';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { useTheme } from '../../ui/theme/useTheme';

type Props = { article: SerializedArticle; onPress: () => void };

export function FoundArticle({ article, onPress }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // Selects the finished price, not the whole cart, so that other changes to the cart needn't draw
  // the row again.
  const prix = useTicketSelector(({ orderType }) => prixDeVente(article, orderType));
  return (
    <Touchable
      onPress={onPress}
      style={[styles.row, { borderColor: colors.borderLight }]}
      pressedStyle={{ backgroundColor: colors.surfaceVariant }}
    >
      <Text>{article.libelle || 'Article'}</Text>
      <Text variant="bodySmall" color={colors.textSecondary}>
        {texteDuPrix(prix, article.prixType, t)}
      </Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    justifyContent: 'center',
    paddingHorizontal: 20,
    paddingVertical: 8,
    borderTopWidth: 1,
  },
});
