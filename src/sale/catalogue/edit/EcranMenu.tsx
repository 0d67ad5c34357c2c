/*
 * Offers renaming, recolouring, deleting and moving for one screen, all through the shared
 * EditButtonModal. Saving and deleting hand a catalogEdits entry to editAtOnce, while moving only
 * dispatches START_MOVE and leaves the second screen to a later tap. That action clears the
 * request as well, which ends the menu.
 */
import { EditButtonModal } from '../../../catalogue/buttons/EditButtonModal';
import { EcranService } from '../../../catalogue/EcranService';
import { useTranslation } from '../../../i18n/useTranslation';
import type { CatalogEditRequest } from './CatalogEditState';
import { catalogEdits } from './catalogEdits';
import { useCatalogEditMode } from './useCatalogEditMode';
import type { useCatalogEdits } from './useCatalogEdits';

type Props = {
  ecran: (CatalogEditRequest & { kind: 'ecranMenu' })['ecran'];
  edits: ReturnType<typeof useCatalogEdits>;
  onClose: () => void;
};

/** All that can be done with a screen. */
export function EcranMenu({ ecran: { id, nom: name, couleur }, edits, onClose }: Props) {
  const { t } = useTranslation();
  const { dispatch } = useCatalogEditMode();
  // Tells the user how many buttons the question is about; a screen with none gets its own message
  // without a number.
  const count = EcranService.countBoutons(id);
  return (
    <EditButtonModal
      variant="caisse"
      selectedButton={{ libelle: name, couleur }}
      onSave={(changes) => edits.editAtOnce(catalogEdits.updateEcran(id, changes))}
      deletion={{
        question: {
          title: t('cashier.editMode.deleteEcranTitle'),
          message:
            count === 0
              ? t('cashier.editMode.deleteEcranEmptyMessage', { name })
              : t('cashier.editMode.deleteEcranMessage', { name, count }),
        },
        // Runs as the answer to the question above, so the edit must not start before it.
        run: () => edits.editAtOnce(catalogEdits.deleteEcran(id)),
      }}
      onMove={() => dispatch({ type: 'START_MOVE', source: { kind: 'ecran', ecranId: id } })}
      onClose={onClose}
    />
  );
}
