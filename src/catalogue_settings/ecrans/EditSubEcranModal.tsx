/*
 * Fills the shared dialog for a name and a colour with those of a folder, and saves through
 * layoutWrites. A folder is stored as a button, so it is changed by updateButton, with its name as
 * the label.
 */
import { NameAndColorDialog } from '../../catalogue/buttons/NameAndColorDialog';
import { useTranslation } from '../../i18n/useTranslation';
import { QUILLORA_BLUE } from '../../ui/brand/QUILLORA_BLUE';
import type { Teller } from '../../ui/Teller';
import { layoutWrites } from './layoutWrites';

type Props = {
  selectedSubEcran: { readonly id: string; readonly libelle: string; readonly couleur: string };
  onClose: () => void;
  teller: Teller;
};

/** Renames and recolours a folder. The caller draws it only while it is open. */
export function EditSubEcranModal({ selectedSubEcran, onClose, teller }: Props) {
  const { t } = useTranslation();
  const { id, libelle, couleur } = selectedSubEcran;
  // The name is saved in capitals, "Boissons" as "BOISSONS"; a missing one stays undefined. Inside
  // onSave, couleur is the colour from the dialog and hides the one that the folder had, which
  // only fills the field at first.
  return (
    <NameAndColorDialog
      title={t('modals.editSubEcran.title')}
      nameLabel={t('modals.editSubEcran.fields.nameLabel')}
      colorLabel={t('modals.editSubEcran.fields.colorLabel')}
      name={libelle}
      color={couleur || QUILLORA_BLUE}
      texts={{
        cancel: t('modals.editSubEcran.buttons.cancel'),
        save: t('modals.editSubEcran.buttons.save'),
        failed: t('settings.familles.errors.saveFailed'),
      }}
      teller={teller}
      onSave={(_, { nom, couleur }) =>
        layoutWrites.updateButton(id, { libelleBouton: nom?.toUpperCase(), couleur })
      }
      onClose={onClose}
    />
  );
}
