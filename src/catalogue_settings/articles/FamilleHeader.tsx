/*
 * Draws the heading of one family at a fixed height. A missing or empty name is replaced by the
 * text for articles without a family.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '../../i18n/useTranslation';
import { Text } from '../../ui/Text';
import { spacing } from '../../ui/theme/spacing';
import { useTheme } from '../../ui/theme/useTheme';

/**
 * `ArticleList` adds this up to place the rows below, so the style must use the same number and
 * the text must stay on one line.
 */
export const HEADER_HEIGHT = 40;

/** Stands above the articles of a family, and stays in sight while they scroll. */
export const FamilleHeader = memo(function FamilleHeader({ famille }: { famille: string | undefined }) {
  const { colors } = useTheme();
  const { t } = useTranslation();
  return (
    <View style={[styles.header, { backgroundColor: colors.surfaceVariant }]}>
      <Text role="heading" variant="row" numberOfLines={1}>
        {famille || t('ticket.components.addExistingArticleModal.noFamille')}
      </Text>
    </View>
  );
});

const styles = StyleSheet.create({
  header: { height: HEADER_HEIGHT, justifyContent: 'center', paddingHorizontal: spacing.md },
});
