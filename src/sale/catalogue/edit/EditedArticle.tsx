/*
 * Opens the article form on a stored article and saves through catalogEdits.updateArticle. When
 * the id finds nothing, it shows an error and closes itself instead.
 */
import { useEffect, useState } from 'react';
import { ArticleModal } from '../../../catalogue/article_form/ArticleModal';
import { RealmService } from '../../../data/RealmService';
import { useTranslation } from '../../../i18n/useTranslation';
import { useToast } from '../../../ui/toasts/useToast';
import { catalogEdits } from './catalogEdits';
import type { useCatalogEdits } from './useCatalogEdits';

type Props = { articleId: string; edits: ReturnType<typeof useCatalogEdits>; onClose: () => void };

/** The dialog of a stored article. A button may have outlived its own. */
export function EditedArticle({ articleId, edits, onClose }: Props) {
  const { t } = useTranslation();
  const { showError } = useToast();
  // Read once, on mount, so the form keeps the same article object across renders. Another
  // articleId needs a new mount, which the caller brings about with a key.
  const [article] = useState(() => RealmService.getReadable().find('Article', articleId));
  const isMissing = article === null;
  // biome-ignore lint/correctness/useExhaustiveDependencies: told once
  useEffect(() => {
    // Reporting and closing change state elsewhere, so they wait for the effect and don't happen
    // during the render.
    if (!isMissing) return;
    showError(t('articles.empty.notFound'));
    onClose();
  }, [isMissing]);
  if (isMissing) return null;
  return (
    <ArticleModal
      variant="caisse"
      editingArticle={article}
      onSave={(formData) => edits.edit(catalogEdits.updateArticle(articleId, formData))}
      onClose={onClose}
    />
  );
}
