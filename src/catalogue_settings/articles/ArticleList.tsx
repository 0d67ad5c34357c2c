/*
 * Draws prepared rows, headings and articles alike, in a virtual list. The position of each row is
 * worked out beforehand from fixed heights, so the list can jump anywhere without measuring. Those
 * heights must therefore equal what `FamilleHeader` and `ListedArticleRow` really take up.
 */
import { useMemo } from 'react';
import { FlatList } from 'react-native';
import { familles } from '../../catalogue/familles';
import { useRemembered } from '../../data/useRemembered';
import { RefreshControl } from '../../ui/gestures/RefreshControl';
import { useWindow } from '../../ui/useWindow';
import { articleList } from './articleList';
import type { ArticleRow } from './articleRows';
import { FamilleHeader, HEADER_HEIGHT } from './FamilleHeader';
import { ARTICLE_HEIGHT, ListedArticleRow } from './ListedArticleRow';

type Props = {
  rows: readonly ArticleRow[];
  /** Gets the id of the article; must stay the same function. */
  onPress: (articleId: string) => void;
};

/** Thousands of articles: only those in sight are drawn. */
export function ArticleList({ rows, onPress }: Props) {
  const { isWide } = useWindow();
  const articleHeight = ARTICLE_HEIGHT[isWide ? 'wide' : 'narrow'];
  const all = useRemembered(familles);
  // Rows carry only the id of a family. An id that isn't found here gives undefined, and the
  // heading then says that there is no family.
  const names = useMemo(() => new Map(all.map(({ id, libelle }) => [id, libelle])), [all]);
  // Worked out again when the window changes between wide and narrow, since each offset depends on
  // the article height.
  const { layouts, headers } = useMemo(() => {
    const headers: number[] = [];
    let offset = 0;
    // In a wide window a heading, two articles and a heading start at 0, 40, 110 and 180, and
    // `headers` is [0, 3].
    const layouts = rows.map(({ type }, index) => {
      if (type === 'header') headers.push(index);
      const layout = { index, offset, length: type === 'header' ? HEADER_HEIGHT : articleHeight };
      offset += layout.length;
      return layout;
    });
    return { layouts, headers };
  }, [rows, articleHeight]);

  return (
    <FlatList<ArticleRow>
      data={rows}
      // The rows stay and take other articles with each key that is typed: faster than new ones.
      keyExtractor={(_, index) => String(index)}
      getItemLayout={(_, index) => layouts[index] ?? { index, offset: 0, length: articleHeight }}
      stickyHeaderIndices={headers}
      initialNumToRender={12}
      windowSize={3}
      keyboardShouldPersistTaps="handled"
      refreshControl={<RefreshControl onRefresh={articleList.forget} />}
      renderItem={({ item }) =>
        item.type === 'header' ? (
          <FamilleHeader famille={names.get(item.familleId ?? '')} />
        ) : (
          <ListedArticleRow article={item.article} isWide={isWide} onPress={onPress} />
        )
      }
    />
  );
}
