/*
 * Fits the shared name and colour form to a button or a screen tab that exists already, and adds
 * deletion and up to two further actions. The record's values go in as what the form starts with,
 * and only the changed fields come back through `onSave`. Storing, deleting and moving are all
 * done by functions of the caller.
 */
import type { ComponentProps } from 'react';
import { useTranslation } from '../../i18n/useTranslation';
import { ActionRow } from '../../ui/dialog_parts/ActionRow';
import { ModalSection } from '../../ui/dialog_parts/ModalSection';
import type { RecordDialog } from '../../ui/settings/RecordDialog';
import { type DialogVariant, type FailureProps, onSaleScreen } from '../onSaleScreen';
import { BUTTON_COLOR } from './BUTTON_COLOR';
import { NameAndColorDialog, type NomEtCouleur } from './NameAndColorDialog';

/**
 * Taken from the props of `RecordDialog`, so that it follows them; the prop is optional there,
 * hence `NonNullable`.
 */
type Deletion = NonNullable<ComponentProps<typeof RecordDialog>['deletion']>;

type Props = FailureProps & {
  /** A button, or the tab of a screen. */
  selectedButton: {
    readonly libelle: string;
    /**
     * May be empty: the form then starts with `BUTTON_COLOR`, which doesn't count as a change when
     * something else is saved.
     */
    readonly couleur: string;
    /**
     * Without it there is no article to edit, and that row is left out even if `onEditArticle` is
     * given.
     */
    readonly idArticle?: string | null;
  };
  onClose: () => void;
  /** Gets what somebody has changed. */
  onSave: (changes: Partial<NomEtCouleur>) => unknown;
  /** What is asked before the deletion, and what it does. */
  deletion: Pick<Deletion, 'question' | 'run'> & { readonly failed?: string };
  /** Takes this dialog's place, as does `onMove`. */
  onEditArticle?: (articleId: string) => void;
  /**
   * The row for moving is drawn only when this is given.
   */
  onMove?: () => void;
  variant?: DialogVariant;
};

/** All that can be done with a button or a screen. The caller draws it only while it is open. */
export function EditButtonModal(props: Props) {
  const { selectedButton, onClose, onSave, deletion, onEditArticle, onMove, variant, teller } = props;
  const { t } = useTranslation();
  const { idArticle } = selectedButton;
  // Serves the deletion too, unless that brings a text of its own.
  const failed = props.failed ?? t('cashier.editMode.errors.saveFailed');
  // The caller's question is spread last, so it can replace the icon and the confirm text that are
  // set before it. The section in the middle is left out when neither row would be in it.
  return (
    <NameAndColorDialog
      title={t('modals.editButton.title')}
      nameLabel={t('modals.editButton.fields.labelField')}
      colorLabel={t('modals.editButton.fields.colorLabel')}
      name={selectedButton.libelle}
      color={selectedButton.couleur || BUTTON_COLOR}
      texts={{
        cancel: t('modals.editButton.buttons.cancel'),
        save: t('modals.editButton.buttons.save'),
        failed,
      }}
      {...onSaleScreen(variant)}
      teller={teller}
      onSave={(_, changes) => onSave(changes)}
      onClose={onClose}
      deletion={{
        label: t('modals.editButton.buttons.delete'),
        run: deletion.run,
        failed: deletion.failed ?? failed,
        question: { icon: 'trash-outline', confirmText: t('common.delete'), ...deletion.question },
      }}
    >
      {onMove || (idArticle && onEditArticle) ? (
        <ModalSection>
          {idArticle && onEditArticle ? (
            <ActionRow
              icon="document-text-outline"
              label={t('modals.editButton.fields.editArticle')}
              onPress={() => onEditArticle(idArticle)}
            />
          ) : null}
          {onMove ? (
            <ActionRow
              icon="swap-horizontal-outline"
              label={t('modals.editButton.buttons.move')}
              onPress={onMove}
            />
          ) : null}
        </ModalSection>
      ) : null}
    </NameAndColorDialog>
  );
}
