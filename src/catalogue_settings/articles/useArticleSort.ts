/*
 * Gives the list of articles its sort mode, one of the two in SORT_MODES, kept under a fixed key
 * by useKeptChoice.
 */
import { useKeptChoice } from '../../data/settings/useKeptChoice';
import type { ArticleSort } from './articleRows';

const SORT_MODES: readonly ArticleSort[] = ['byFamily', 'byAlpha'];
const FAILURES = {
  read: 'Erreur lecture préférence tri articles:',
  write: 'Erreur écriture préférence tri articles:',
};

/** How the list of articles stands. */
export const useArticleSort = () => useKeptChoice('@quillora_articles_sort_mode', SORT_MODES, FAILURES);
