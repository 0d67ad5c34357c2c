/*
 * Shows the dialog in which an article is created or changed, with its fields spread over tabs.
 * The form lives here as one object: the tabs receive it with a change function and hold no copy
 * of its fields, so switching tabs loses nothing that was entered there. On saving, the form is
 * checked against the state it had at opening, converted and handed to onSave. The offered groups
 * are kept apart from the form by useOfferedGroups, and join it only in that conversion.
 */
import { useState } from 'react';
import type { Article } from '../../data/records';
import { useIsOn } from '../../data/settings/useIsOn';
import { useTranslation } from '../../i18n/useTranslation';
import { RecordDialog } from '../../ui/settings/RecordDialog';
import { Tabs } from '../../ui/Tabs';
import type { Teller } from '../../ui/Teller';
import type { ArticleFormData } from '../ArticleFormData';
import { type DialogVariant, onSaleScreen } from '../onSaleScreen';
import { type ArticleForm, openArticleForm, toArticleFormData, validateArticleForm } from './articleForm';
import { BarcodesTab } from './BarcodesTab';
import { GeneralTab } from './GeneralTab';
import { ProductionTab } from './ProductionTab';
import { useOfferedGroups } from './useOfferedGroups';

type Props = {
  /** Null for a new one. */
  editingArticle: Article | null;
  onClose: () => void;
  /** Stores the article; the dialog waits for it, and stays as it is when it fails. */
  onSave: (formData: ArticleFormData) => unknown;
  /**
   * Without it, or for a new article, the dialog gets no deletion at all.
   */
  onDelete?: (articleId: string) => unknown;
  /** On the sale screen it asks less. */
  variant?: DialogVariant;
  /** In place of the toasts. */
  teller?: Teller;
};

/**
 * What each tab gets: the shared form, a way to change it, and the two conditions that decide
 * which fields are shown.
 */
export type TabProps = {
  readonly form: ArticleForm;
  /**
   * Takes only the fields that change; the others keep their values.
   */
  readonly change: (changes: Partial<ArticleForm>) => void;
  readonly isCaisse: boolean;
  /** Articles may have another price to take away. */
  readonly hasTakeaway: boolean;
};

/** Creates an article, or changes one. The caller draws it only while it is open. */
export function ArticleModal({ editingArticle, onClose, onSave, onDelete, variant, teller }: Props) {
  const { t } = useTranslation();
  // Fixed at the first render, so the dialog stays with the same article, or stays a new one, even
  // if the prop changes while it is open.
  const [articleId] = useState(() => editingArticle?.id ?? null);
  // The form as it was at opening. It is never updated, because validation and conversion both
  // need it next to the current form.
  const [opened] = useState(() => openArticleForm(editingArticle));
  const [form, setForm] = useState(opened);
  const [tab, setTab] = useState<'general' | 'production' | 'codesbarre'>('general');
  const groupes = useOfferedGroups(articleId, variant);
  const isCaisse = variant === 'caisse';
  const isNew = articleId === null;
  // Merges into the latest state rather than the rendered one, so two changes of different fields
  // before the next render are both kept.
  const change = (changes: Partial<ArticleForm>) => setForm((current) => ({ ...current, ...changes }));
  const hasTakeaway = useIsOn('takeaway_mode_enabled');
  const shown = { form, change, isCaisse, hasTakeaway };
  const failed = t('articles.errors.saveFailed');

  // Returns the text of a mistake, or null once the article is stored.
  async function save(): Promise<string | null> {
    const mistake = validateArticleForm(form, opened, hasTakeaway);
    // Any mistake brings the general tab to the front, whichever tab was open, and onSave isn't
    // called.
    if (mistake) {
      setTab('general');
      return t(mistake);
    }
    // Awaited, so that a rejected onSave rejects this function too and null is returned only after
    // success.
    await onSave(toArticleFormData(form, opened, groupes.ids));
    return null;
  }

  return (
    <RecordDialog
      title={t(
        isNew ? 'ticket.components.articleModal.titleNew' : 'ticket.components.articleModal.titleEdit',
      )}
      width={640}
      {...onSaleScreen(variant)}
      texts={{ save: t(isNew ? 'common.create' : 'common.edit'), failed }}
      teller={teller}
      save={save}
      onClose={onClose}
      deletion={
        onDelete && articleId !== null
          ? {
              label: t('common.delete'),
              question: {
                title: t('ticket.components.articleModal.deleteTitle'),
                message: t('ticket.components.articleModal.deleteMessage'),
                icon: 'trash-outline',
                confirmText: t('common.delete'),
              },
              // articleId is a const that was checked above, so it counts as a string here
              // although this runs later.
              run: () => onDelete(articleId),
              failed: t('articles.errors.deleteFailed'),
            }
          : undefined
      }
    >
      <Tabs
        value={tab}
        onChange={setTab}
        tabs={[
          { value: 'general', label: t('ticket.components.articleModal.tabGeneral') },
          { value: 'production', label: t('ticket.components.articleModal.tabProduction') },
          ...(isCaisse
            ? []
            : [{ value: 'codesbarre' as const, label: t('ticket.components.articleModal.tabBarcodes') }]),
        ]}
      />
      {tab === 'general' ? <GeneralTab {...shown} startsInPrice={!isNew} /> : null}
      {tab === 'production' ? <ProductionTab {...shown} groupes={groupes} /> : null}
      {tab === 'codesbarre' ? <BarcodesTab {...shown} articleId={articleId} /> : null}
    </RecordDialog>
  );
}
