/*
 * Draws one article of the list: its name, its price as worded by `articlePrices`, and an arrow.
 * The height is fixed for each of the two layouts, because `ArticleList` computes positions from
 * `ARTICLE_HEIGHT` and never measures a row.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Icon } from '../../ui/Icon';
import { Text } from '../../ui/Text';
import { Touchable } from '../../ui/Touchable';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';
import type { ListedArticle } from './articleList';
import { articlePrices } from './articlePrices';

/** The price stands beside the name where there is room, else under it. */
export const ARTICLE_HEIGHT = { wide: 70, narrow: 95 };

type Props = {
  article: ListedArticle;
  /**
   * Must come from the same window state that `ArticleList` takes its heights from, or rows would
   * overlap or leave gaps.
   */
  isWide: boolean;
  /** Gets its id. */
  onPress: (articleId: string) => void;
};

/**
 * `memo` spares a row whose article object, layout and `onPress` are all unchanged. The list keys
 * its rows by position, so during a search a row is often handed another article; it must
 * therefore keep no state of its own about the article.
 */
export const ListedArticleRow = memo(function ListedArticleRow({ article, isWide, onPress }: Props) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  // There is one line, or two for a price that differs by place. Each line also serves as its
  // React key, so two lines must never read the same; their labels see to that.
  const { caption, lines } = articlePrices(article, t);
  return (
    <Touchable
      onPress={() => onPress(article.id)}
      style={[
        styles.row,
        { height: ARTICLE_HEIGHT[isWide ? 'wide' : 'narrow'], borderColor: colors.borderLight },
        !article.actif && styles.inactive,
      ]}
      pressedStyle={{ backgroundColor: colors.surfaceVariant }}
    >
      <View style={isWide ? styles.beside : styles.below}>
        <Text variant="row" numberOfLines={2} style={isWide && styles.label}>
          {article.libelle}
        </Text>
        <View style={isWide ? styles.pricesBeside : styles.pricesBelow}>
          {caption ? (
            <Text numberOfLines={1} color={colors.textSecondary} style={styles.price}>
              {caption}
            </Text>
          ) : null}
          <View>
            {lines.map((line) => (
              <Text
                key={line}
                numberOfLines={1}
                style={[styles.price, isWide && styles.right, styles.amount]}
              >
                {line}
              </Text>
            ))}
          </View>
        </View>
      </View>
      <Icon name="chevron-forward" size={18} color={colors.textTertiary} />
    </Touchable>
  );
});

/**
 * Wide, a caption and two amounts take 3 × 18 = 54 of the 70. Narrow, the caption stands beside
 * the amounts, so prices take 36 of the 95 and the rest is for the name. Anything higher is cut
 * off.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.snug,
    paddingHorizontal: spacing.md,
    borderBottomWidth: 1,
    overflow: 'hidden',
  },
  inactive: { opacity: 0.6 },
  beside: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  below: { flex: 1, minWidth: 0 },
  label: { flex: 1 },
  pricesBeside: { alignItems: 'flex-end' },
  pricesBelow: { flexDirection: 'row', gap: spacing.sm },
  price: { fontSize: 14, lineHeight: 18 },
  right: { textAlign: 'right' },
  amount: { fontWeight: '600' },
});
