import { useDeferredValue, useMemo, useState } from 'react';
import { ScrollView } from 'react-native';
import type { SerializedArticle } from '../../data/preload/SerializedArticle';
import { useTranslation } from '../../i18n/useTranslation';
import { Dialog } from '../../ui/Dialog';
import { EmptyState } from '../../ui/EmptyState';
import { useToast } from '../../ui/toasts/useToast';
import { useTicketActions } from '../cart/useTicketActions';
import { createArticleSearch } from './createArticleSearch';
import { FoundArticle } from './FoundArticle';
import { QueryField } from './QueryField';

type Props = { visible: boolean; onClose: () => void };

/** Finds an article by its name and adds one of it to the cart. */
export function ArticleSearchModal({ visible, onClose }: Props) {
  const { t } = useTranslation();
  return (
    <Dialog
      visible={visible}
      onClose={onClose}
      title={t('topBar.search.title')}
      width={560}
      atTop
      scrolls={false}
    >
      <ArticleSearch onClose={onClose} />
    </Dialog>
  );
}

/** Each opening starts anew. */
function ArticleSearch({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  const { showError, showSuccess } = useToast();
  const { addItem } = useTicketActions();
  const [search] = useState(createArticleSearch);
  const [query, setQuery] = useState('');
  const found = useMemo(() => search(query), [search, query]);
  // The dialog is there at once; what lies below its edge comes a moment later.
  const shown = useDeferredValue(found, found.slice(0, 15));

  function add(article: SerializedArticle): void {
    if (!addItem(article)) {
      showError(t('topBar.search.addError'));
      return;
    }
    onClose();
    showSuccess(t('topBar.search.articleAdded', { name: article.libelle }));
  }

  return (
    <>
      <QueryField onSearch={setQuery} />
      <ScrollView style={{ flexGrow: 0 }}>
        {shown.map((article) => (
          <FoundArticle key={article.id} article={article} onPress={() => add(article)} />
        ))}
        {shown.length === 0 ? <EmptyState icon="search-outline" title={t('topBar.search.empty')} /> : null}
      </ScrollView>
    </>
  );
}
