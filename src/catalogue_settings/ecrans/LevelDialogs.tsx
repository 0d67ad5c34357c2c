/*
 * Draws the one dialog that is open over a level and ties its answers to the writes. The caller
 * holds an OpenDialog value: its kind picks the branch, and its other fields carry what that
 * dialog needs. Closing sets the value to null, and passing another value to onOpen replaces one
 * dialog by the next. Results are told through messages, which belong to the caller and so remain
 * after the dialog is gone.
 */
import { useState } from 'react';
import type { ArticleFormData } from '../../catalogue/ArticleFormData';
import { ArticleService } from '../../catalogue/ArticleService';
import { ArticleModal } from '../../catalogue/article_form/ArticleModal';
import { BoutonEcranService } from '../../catalogue/BoutonEcranService';
import { AddArticleModal } from '../../catalogue/buttons/AddArticleModal';
import { AddSubEcranModal } from '../../catalogue/buttons/AddSubEcranModal';
import { EditButtonModal } from '../../catalogue/buttons/EditButtonModal';
import { RealmService } from '../../data/RealmService';
import { useTranslation } from '../../i18n/useTranslation';
import { RightTo } from '../../ui/RightTo';
import { useCatalogGuard } from '../../ui/settings/useCatalogGuard';
import { useChange } from '../../ui/useChange';
import type { Messages } from '../../ui/useMessageDialog';
import { EditSubEcranModal } from './EditSubEcranModal';
import type { LayoutOptions } from './layoutOptions';
import { type ArticleTile, asSold, type LevelTile, type SubEcranEntry } from './layoutReads';
import { layoutWrites } from './layoutWrites';
import { ReorderBoutonsModal } from './ReorderBoutonsModal';

/**
 * The kinds without data act on the level as a whole; the others name the folder, tile or article
 * that they are about. A new kind also needs a branch in the switch below.
 */
export type OpenDialog =
  | { readonly kind: 'newFolder' | 'newArticles' | 'order' }
  | { readonly kind: 'folder'; readonly folder: Pick<SubEcranEntry, 'id' | 'libelle' | 'couleur'> }
  | { readonly kind: 'button'; readonly tile: ArticleTile }
  | { readonly kind: 'article'; readonly articleId: string };

type Props = {
  dialog: OpenDialog;
  options: LayoutOptions;
  /**
   * Where new buttons are put. A parentId of '0' stands for the top level of the screen.
   */
  level: { readonly ecranId: string; readonly parentId: string };
  tiles: readonly LevelTile[];
  /** They outlive the dialog that they tell of. */
  messages: Messages;
  onOpen: (dialog: OpenDialog | null) => void;
};

/** The dialog that is open on a level. */
export function LevelDialogs({ dialog, options, level, tiles, messages, onOpen }: Props) {
  const { t } = useTranslation();
  const { change } = useChange(messages);
  const { guardWrite } = useCatalogGuard();
  const close = () => onOpen(null);
  // Spread into most of the dialogs, so that they report and close in the same way.
  const shared = { teller: messages, onClose: close };

  switch (dialog.kind) {
    case 'newFolder':
      return (
        <AddSubEcranModal
          {...shared}
          failed={t('settings.ecrans.errors.addSubScreen')}
          onConfirm={(libelle, couleur) => layoutWrites.createSubScreen({ ...level, libelle, couleur })}
        />
      );
    // The write comes from the options and not from layoutWrites, so the two layouts may create
    // the buttons of articles differently.
    case 'newArticles':
      return (
        <AddArticleModal
          {...shared}
          selectedEcran={{ id: level.ecranId }}
          failed={t('settings.ecrans.errors.addArticles')}
          onConfirm={(articleIds, couleur) => options.createArticleButtons({ ...level, articleIds, couleur })}
        />
      );
    case 'folder':
      return <EditSubEcranModal {...shared} selectedSubEcran={dialog.folder} />;
    // The whole level is saved as a list of ids in their new order: items b, a, c are written as
    // ['b', 'a', 'c']. The write is guarded here once more, on top of the guard that the editor
    // sets before opening, and change tells of a failure with the given texts.
    case 'order':
      return (
        <ReorderBoutonsModal
          items={asSold(tiles)}
          onOrderChange={(items) =>
            guardWrite(() =>
              change(() => layoutWrites.placeButtons(items.map(({ id }) => id)), {
                failure: t('settings.familles.errors.saveFailed'),
                log: "Erreur lors de l'enregistrement de l'ordre:",
              }),
            )
          }
          onClose={close}
        />
      );
    // The nested edit of the article needs the further right 'changeArticle', so it is guarded by
    // that name. Once granted, the article dialog takes the place of this one. On a phone the
    // handler is undefined, so this way to the article isn't offered.
    case 'button': {
      const { id } = dialog.tile;
      return (
        <EditButtonModal
          {...shared}
          selectedButton={dialog.tile}
          failed={t('settings.familles.errors.saveFailed')}
          onSave={({ nom, couleur }) => layoutWrites.updateButton(id, { libelleBouton: nom, couleur })}
          deletion={{
            question: {
              title: t('settings.ecrans.dialogs.deleteButton.title'),
              message: t('settings.ecrans.dialogs.deleteButton.message'),
            },
            // The service takes a list of ids; here it is just the one button, and the article is
            // not removed by this call.
            run: () => BoutonEcranService.deleteButtonsCascade([id]),
            failed: t('settings.boutonsManage.error.deleteButton'),
          }}
          onEditArticle={
            options.isPhone
              ? undefined
              : (articleId) => guardWrite(() => onOpen({ kind: 'article', articleId }), 'changeArticle')
          }
        />
      );
    }
    // The right is asked for around the content too, so it also applies while the dialog is being
    // shown and not just at the press that led here.
    case 'article':
      return (
        <RightTo act="changeArticle">
          <EditedArticle {...shared} articleId={dialog.articleId} messages={messages} />
        </RightTo>
      );
  }
}

type ArticleProps = { articleId: string; messages: Messages; onClose: () => void };

/**
 * A component of its own because the article is looked up in a hook, which may not be called
 * inside a branch of the switch.
 */
function EditedArticle({ articleId, messages, onClose }: ArticleProps) {
  const { t } = useTranslation();
  // Looked up once, at mounting, so that the form keeps the same article through later drawings.
  // If the id isn't found, nothing is drawn.
  const [article] = useState(() => RealmService.getReadable().find('Article', articleId));
  if (!article) return null;

  // The service decides whether the article is deleted or only deactivated, and the message
  // follows its answer. A failure isn't caught here: the promise rejects to whoever called
  // onDelete.
  async function remove(): Promise<void> {
    const { action } = await ArticleService.removeArticleSafely(articleId);
    if (action === 'deleted') {
      messages.showSuccess(
        t('settings.ecrans.success.articleDeletedMsg'),
        t('settings.ecrans.success.articleDeleted'),
      );
    } else {
      // Any answer other than 'deleted' is told as a deactivation.
      messages.showSuccess(
        t('settings.ecrans.success.articleDeactivatedMsg'),
        t('settings.ecrans.success.articleDeactivated'),
      );
    }
  }

  return (
    <ArticleModal
      editingArticle={article}
      teller={messages}
      onSave={(formData: ArticleFormData) => ArticleService.updateArticle(articleId, formData)}
      onDelete={remove}
      onClose={onClose}
    />
  );
}
