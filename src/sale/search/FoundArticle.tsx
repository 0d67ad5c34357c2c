import { StyleSheet } from 'react-native';
import { formatMontant } from '../../data/money/formatMontant';
import type { SerializedArticle } from '../../data/preload/SerializedArticle';
import { useTranslation } from '../../i18n/useTranslation';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { useTheme } from '../../ui/theme/useTheme';

type Props = { article: SerializedArticle; onPress: () => void };

export function FoundArticle({ article: { libelle, prix, prixType }, onPress }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  function price(): string {
    if (prixType === 'ouvert') return t('topBar.search.freePrice');
    if (prixType === 'ouvert_negatif') return t('topBar.search.negativeAmount');
    return formatMontant(prix);
  }
  return (
    <Touchable
      onPress={onPress}
      style={[styles.row, { borderColor: colors.borderLight }]}
      pressedStyle={{ backgroundColor: colors.surfaceVariant }}
    >
      <Text>{libelle || 'Article'}</Text>
      <Text variant="bodySmall" color={colors.textSecondary}>
        {price()}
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
