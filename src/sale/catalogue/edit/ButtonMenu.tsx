/*
 * Connects the dialog for editing a button with the sale screen's edit mode. Changes and deletion
 * run at once through edits, while moving the button or editing its article is handed to the
 * shared state by dispatch. The wording of the deletion question depends on whether the button is
 * an article's or a folder.
 */
import { BoutonEcranService } from '../../../catalogue/BoutonEcranService';
import { EditButtonModal } from '../../../catalogue/buttons/EditButtonModal';
import { useTranslation } from '../../../i18n/useTranslation';
import type { CatalogEditButton } from './CatalogEditState';
import { catalogEdits } from './catalogEdits';
import { useCatalogEditMode } from './useCatalogEditMode';
import type { useCatalogEdits } from './useCatalogEdits';

type Props = { button: CatalogEditButton; edits: ReturnType<typeof useCatalogEdits>; onClose: () => void };

/** All that can be done with an article's button or a folder. */
export function ButtonMenu({ button, edits, onClose }: Props) {
  const { dispatch } = useCatalogEditMode();
  const { boutonId, kind, libelle, couleur, idArticle } = button;
  return (
    <EditButtonModal
      variant="caisse"
      selectedButton={{ libelle, couleur, idArticle }}
      onSave={(changes) => edits.editAtOnce(catalogEdits.updateButton(boutonId, changes))}
      deletion={{
        question: useDeletionQuestion(button),
        run: () => edits.editAtOnce(catalogEdits.deleteButton(boutonId)),
      }}
      onEditArticle={(articleId) =>
        dispatch({ type: 'REQUEST', request: { kind: 'editArticle', articleId } })
      }
      onMove={() => dispatch({ type: 'START_MOVE', source: { kind, boutonId } })}
      onClose={onClose}
    />
  );
}

/**
 * A hook, so it is called at every drawing and not just when deletion is chosen. Its early return
 * comes after its only hook call, which keeps their order stable.
 */
function useDeletionQuestion({ boutonId, kind, libelle }: CatalogEditButton) {
  const { t } = useTranslation();
  if (kind === 'article') {
    return {
      title: t('cashier.editMode.deleteButtonTitle'),
      message: t('cashier.editMode.deleteButtonMessage'),
    };
  }
  // Tells the operator how much lies inside the folder; an empty one gets a text without a number.
  const count = BoutonEcranService.countDescendants(boutonId);
  return {
    title: t('cashier.editMode.deleteSubScreenTitle'),
    message:
      count === 0
        ? t('cashier.editMode.deleteSubScreenEmptyMessage', { name: libelle })
        : t('cashier.editMode.deleteSubScreenMessage', { name: libelle, count }),
  };
}
