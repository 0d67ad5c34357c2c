/*
 * Shows the catalogue as one searchable list and opens the dialog that creates, changes or removes
 * an article. The remembered articles pass through three steps, sorting, filtering and cutting
 * into rows, and `ArticleList` draws the result. The family filter and the sorting outlive the
 * page, while the search text and the open dialog are gone when it is left. Opening the dialog
 * goes through `guardWrite`, and `RightTo` stands around the dialog itself.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ArticleFormData } from '../../catalogue/ArticleFormData';
import { ArticleService } from '../../catalogue/ArticleService';
import { ArticleModal } from '../../catalogue/article_form/ArticleModal';
import { familles } from '../../catalogue/familles';
import { RealmService } from '../../data/RealmService';
import { useKeptChoice } from '../../data/settings/useKeptChoice';
import { useRemembered } from '../../data/useRemembered';
import { useTranslation } from '../../i18n/useTranslation';
import { Button } from '../../ui/Button';
import { RightTo } from '../../ui/RightTo';
import { SettingsListPage } from '../../ui/settings/SettingsListPage';
import { SettingsScreenHeader } from '../../ui/settings/SettingsScreenHeader';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { Tabs } from '../../ui/Tabs';
import { spacing } from '../../ui/theme/spacing';
import { useMessageDialog } from '../../ui/useMessageDialog';
import { useStableActions } from '../../ui/useStableActions';
import { useValeurPartagee } from '../../ui/useValeurPartagee';
import { useWindow } from '../../ui/useWindow';
import { ArticleList } from './ArticleList';
import { articleList } from './articleList';
import { type ArticleSort, articleRows, filterArticles, sortAlphabetically } from './articleRows';
import { FamilleFilterModal } from './FamilleFilterModal';
import { selectedFamille } from './selectedFamille';

/** All articles of the catalogue, to be found, compared and changed. */
export function ArticlesManagementScreen() {
  const { t } = useTranslation();
  const { isWide } = useWindow();
  const { isLocked, guardWrite } = useCatalogGuard();
  const { showSuccess, messageDialog } = useMessageDialog();
  // Already in order of `libelle`. The subtitle counts these, so its number stays the same while a
  // filter or search narrows the list.
  const articles = useRemembered(articleList);
  // Needed here only to put the chosen family's name on the filter button in a wide window.
  const choices = useRemembered(familles);
  // Held outside the component, so the filter is still set when the page is opened again.
  const familleId = useValeurPartagee(selectedFamille);
  const [sortMode, setSortMode] = useArticleSort();
  const [search, setSearch] = useState('');
  const [isFiltering, setIsFiltering] = useState(false);
  /** The id of the article whose dialog is open; null for a new one. */
  const [edited, setEdited] = useState<string | null>();

  // Kept apart from the filtering below so that a key typed into the search does not sort
  // thousands of articles again. By family nothing is sorted here, because `articleRows` does the
  // grouping.
  const sorted = useMemo(
    () => (sortMode === 'byAlpha' ? sortAlphabetically(articles) : articles),
    [articles, sortMode],
  );
  // Filtering keeps the order it is given, and the headings depend on it: a family stands where
  // its first remaining article does. A search can therefore move a family up or down.
  const rows = useMemo(
    () => articleRows(filterArticles(sorted, { familleId, search }), sortMode),
    [sorted, familleId, search, sortMode],
  );
  // `ArticleList` needs an `onPress` that stays the same function; a new one on each render would
  // defeat the `memo` of every row in sight.
  const { open } = useStableActions({
    // While the catalogue is locked `setEdited` isn't reached and no dialog opens. The second
    // argument names the act: "create" for a new article, "change" for an existing one.
    open: (id: string | null) => guardWrite(() => setEdited(id), id === null ? 'create' : 'change'),
  });

  // `action` tells what became of the article and picks both texts, so each value it can take
  // needs a title and a message under `articles.dialogs`. If the removal fails, the promise
  // rejects before any success is shown, and `ArticleModal`, which got this function as
  // `onDelete`, receives the failure.
  async function remove(id: string): Promise<void> {
    const { action } = await ArticleService.removeArticleSafely(id);
    showSuccess(t(`articles.dialogs.${action}.message`), t(`articles.dialogs.${action}.title`));
  }

  return (
    <>
      <SettingsListPage
        header={
          <SettingsScreenHeader
            title={t('articles.title')}
            subtitle={`${articles.length} ${t('articles.count', { count: articles.length })}`}
            primaryAction={{
              label: t('articles.addArticle'),
              icon: 'add',
              // Null opens an empty form; undefined would mean that no dialog is open.
              onPress: () => open(null),
              disabled: isLocked,
            }}
            showCatalogLock
          />
        }
        search={search}
        onSearch={setSearch}
        searchPlaceholder={t('articles.searchPlaceholder')}
        actions={
          <View style={styles.actions}>
            <Button
              variant={familleId === null ? 'surface' : 'outline'}
              icon="funnel-outline"
              aria-label={t('articles.filterByFamily')}
              title={isWide ? choices.find(({ id }) => id === familleId)?.libelle : undefined}
              onPress={() => setIsFiltering(true)}
            />
            <Tabs
              value={sortMode}
              onChange={setSortMode}
              tabs={[
                { value: 'byFamily', label: t(`articles.sortByFamily${isWide ? '' : 'Full'}`) },
                { value: 'byAlpha', label: t(`articles.sortAlphabetical${isWide ? '' : 'Full'}`) },
              ]}
              style={[styles.sort, isWide && styles.besideSearch]}
            />
          </View>
        }
        empty={{
          icon: 'document-text-outline',
          title: t(search ? 'articles.empty.notFound' : 'articles.empty.noArticles'),
        }}
        list={rows.length > 0 ? <ArticleList rows={rows} onPress={open} /> : undefined}
      />
      {isFiltering ? (
        <FamilleFilterModal
          selected={familleId}
          onSelect={selectedFamille.set}
          onClose={() => setIsFiltering(false)}
        />
      ) : null}
      {edited !== undefined ? (
        <RightTo act={edited === null ? 'create' : 'change'}>
          <ArticleModal
            editingArticle={edited === null ? null : RealmService.getReadable().find('Article', edited)}
            onSave={(formData: ArticleFormData) =>
              edited === null
                ? ArticleService.createArticle(formData)
                : ArticleService.updateArticle(edited, formData)
            }
            onDelete={remove}
            onClose={() => setEdited(undefined)}
          />
        </RightTo>
      ) : null}
      {messageDialog}
    </>
  );
}

/**
 * These words are also what the device stores, so a renamed one no longer matches a choice that
 * was kept earlier.
 */
const SORT_MODES: readonly ArticleSort[] = ['byFamily', 'byAlpha'];
const FAILURES = {
  read: 'Erreur lecture préférence tri articles:',
  write: 'Erreur écriture préférence tri articles:',
};

/** How the list of articles stands. */
const useArticleSort = () => useKeptChoice('@quillora_articles_sort_mode', SORT_MODES, FAILURES);

/**
 * `besideSearch` is added in wide windows only, where the tabs share a line with the search field
 * and must not shrink below 244.
 */
const styles = StyleSheet.create({
  actions: { flexDirection: 'row', alignItems: 'center', gap: spacing.snug },
  sort: { flex: 1 },
  besideSearch: { minWidth: 244 },
});
